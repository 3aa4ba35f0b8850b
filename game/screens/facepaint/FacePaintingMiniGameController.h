#pragma once

#include "engine/scene/Component.h"
#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class FacePaintItemDefinition;
class PropComponent;

/// Lets the player paint the face of one character, and makes its recipe wear the result.
class FacePaintingMiniGameController : public Component {
 public:
  /// For the patient that is shown, which wears the recipe already. The paint that the recipe has goes on from there.
  void Initialize(Ref<PropComponent> characterProp, Shared<CharacterRecipe> characterRecipe, bool isMini,
                  Shared<AssetLoader> assetLoader);
  /// Before the loader gives its assets back. False when the recipe keeps what it had.
  bool SaveAndEquipCurrentTexture(Shared<CharacterRecipe> characterRecipe);
  void HandleItemSelected(Ref<FacePaintItemDefinition> definition);
};

}  // namespace Corvane::World
