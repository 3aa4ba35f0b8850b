#pragma once

#include "game/shell/presentation/BaseState.h"

namespace Corvane::World {

/// The row of characters, from which the creator is opened.
class CharacterSelectorState : public BaseState {
 public:
  /// Opens the shop, which leads back to the creator with that character.
  void OpenIapShop(const Text& backToEditingCharacterId);
};

}  // namespace Corvane::World
