#pragma once

#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartUtils.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"

namespace Engine {
class Sprite;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class UserGeneratedCharacterSkinPartOption;

struct StringSpriteRendererPair : Record {
  std::string Key;
  Ref<SpriteRenderer> Value;

  FIELDS(Record, Key, Value)
};

/// A folded garment with the player's pictures. Until it is given some, it has the authored ones.
class UserGeneratedWardrobePropComponent : public WardrobePropComponent {
 public:
  Ref<ICharacterSkinPartOption> GetOption() const override;
  Ref<ICharacterSkinPartOption> TakeOption() override;

  /// The textures become its own.
  void SetSkinParts(const UserGeneratedSkinPartMap& savedTextures, const SkinPartTextureMap& textures);
  // These load textures of its own.
  void SetSkinParts(const UserGeneratedSkinPartMap& savedTextures);
  void SetSkinParts(const SkinPartTextureMap& textures);
  void SetSkinParts(const std::vector<DrawnSkinPart>& drawings);

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Destroyed() override { UnloadOwnAssets(); }

 private:
  void ApplyTexturesToRenderers();
  void UnloadOwnAssets();

  List<StringSpriteRendererPair> _rigPartDescriptorToSpriteRenderer;

  Ref<UserGeneratedCharacterSkinPartOption> _option;
  List<Ref<Sprite>> _sprites;

  FIELDS(WardrobePropComponent, _rigPartDescriptorToSpriteRenderer)
};

}  // namespace Corvane::World
