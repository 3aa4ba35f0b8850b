#pragma once

#include "engine/assets/Asset.h"
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartUtils.h"
#include "game/data/customization/ICharacterOption.h"

namespace Corvane::World {

/// An authored option with the player's pictures in place of its own. It is made by MakeAsset, and its maker unloads
/// it; its skin parts and the player's textures end with it.
class UserGeneratedCharacterSkinPartOption : public Asset, public ICharacterSkinPartOption {
 public:
  static Ref<UserGeneratedCharacterSkinPartOption> Create(Ref<CharacterOption> definition);

  Ref<CharacterOption> GetDefinition() override { return _definition; }
  /// One for each rig of the definition, all with the same pictures.
  void GetVariants(List<Shared<IRigVariant>>& variants) const override;

  const UserGeneratedSkinPartMap& GetSavedRigPartDescriptorToSkinPartTexture() const { return _savedTextures; }
  const SkinPartTextureMap& GetRigPartDescriptorToSkinPartTexture() const { return _textures; }
  /// Throws ArgumentNullError without either map, and KeyNotFoundError for a skin part without a texture.
  void SetRigPartDescriptorSkinPartTextureLookups(UserGeneratedSkinPartMap savedTextures, SkinPartTextureMap textures);

  void Unload() override;

 private:
  void RebuildVariants();
  void UnloadSkinParts();

  Ref<CharacterOption> _definition;
  List<Shared<IRigVariant>> _variants;
  List<Ref<Asset>> _skinParts;
  UserGeneratedSkinPartMap _savedTextures;
  SkinPartTextureMap _textures;
};

}  // namespace Corvane::World
