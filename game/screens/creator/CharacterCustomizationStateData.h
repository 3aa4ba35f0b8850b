#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "game/states/StateData.h"

namespace Corvane::World {

class CharacterSelectorState;
struct CharacterRecipe;

/// Whom the character creator makes or changes.
struct CharacterCustomizationStateData : StateData {
  /// A new character of the player's, under a fresh id.
  explicit CharacterCustomizationStateData(Ref<World::CharacterSelectorState> selector);
  /// A new character.
  CharacterCustomizationStateData(Ref<World::CharacterSelectorState> selector, Text id, bool createdByUser);
  /// One that exists.
  CharacterCustomizationStateData(Ref<World::CharacterSelectorState> selector, Text id, Shared<CharacterRecipe> recipe);

  Text Id;
  Ref<World::CharacterSelectorState> CharacterSelectorState;  // leads to the shop; without one there is no way there
  Shared<CharacterRecipe> Recipe;                             // as it was at entry: the creator works on a copy
  bool IsNewCharacter = false;
  bool Opaque = false;
  Text IapId;  // the pack to show first
};

}  // namespace Corvane::World
