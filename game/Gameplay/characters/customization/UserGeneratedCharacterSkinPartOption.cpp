/*
 * Wraps an authored option so that it is drawn with the player's pictures. The conversion strategy
 * makes one for a slot: it turns the slot's saved pictures into textures and hands both maps to
 * the option. That call rebuilds the variants, one for each authored variant, in which each part
 * keeps its authored rig part, mesh and material and changes only its texture. Before that call an
 * option has no variants. The option keeps a list of the parts it made, because it has to unload
 * them itself.
 */
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartOption.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Texture.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/customization/CharacterSkinPartOption.h"

namespace Corvane::World {

/// An authored skin part with another texture.
class UserGeneratedCharacterSkinPart : public Asset, public ICharacterSkinPart {
 public:
  // Both fields have to be filled in before the part is used, since nearly everything it answers
  // comes from Authored without a check.
  Ref<CharacterSkinPart> Authored;
  Ref<Texture> Picture;

  Ref<CharacterRigPart> GetRigPart() const override { return Authored->GetRigPart(); }
  Ref<Material> GetMaterial() const override { return Authored->GetMaterial(); }
  bool GetRecolorable() const override { return Authored->GetRecolorable(); }
  // The loader and the flag at the end go unused: the picture is already a texture, and the mesh
  // is the common one of the authored part.
  void GetSkinPartRendererData(Shared<AssetLoader>, Ref<Mesh>& mesh, Ref<Texture>& texture, bool) const override {
    mesh = Authored->GetCommonCharacterMesh();
    texture = Picture;
  }
};

/// Such parts on their rig. It brings no props.
class UserGeneratedRigVariant : public IRigVariant {
 public:
  Ref<CharacterRig> Rig;
  List<Ref<ICharacterSkinPart>> SkinParts;

  Ref<CharacterRig> GetRig() const override { return Rig; }
  List<Ref<PropCatalogEntry>> GetAddonParts() const override { return {}; }
  void GetSkinParts(List<Ref<ICharacterSkinPart>>& skinParts) const override {
    for (Ref<ICharacterSkinPart> part : SkinParts) skinParts.Add(part);
  }
};

Ref<UserGeneratedCharacterSkinPartOption> UserGeneratedCharacterSkinPartOption::Create(
    Ref<CharacterOption> definition) {
  const auto option = MakeAsset<UserGeneratedCharacterSkinPartOption>();
  option->_definition = definition;
  return option;
}

void UserGeneratedCharacterSkinPartOption::GetVariants(List<Shared<IRigVariant>>& variants) const {
  for (const Shared<IRigVariant>& variant : _variants) variants.Add(variant);
}

void UserGeneratedCharacterSkinPartOption::SetRigPartDescriptorSkinPartTextureLookups(
    UserGeneratedSkinPartMap savedTextures, SkinPartTextureMap textures) {
  // This comes before any field is touched, so a failed call leaves the earlier maps and variants
  // as they were. The message names the missing map, and the saved one when both are missing.
  if (!savedTextures || !textures) {
    throw ArgumentNullError(
        std::string("None of the SetRigPartDescriptorSkinPartTextureLookups method parameters may be null. Use "
                    "conversion methods available in UserGeneratedCharacterSkinPartUtils if necessary. (") +
        (savedTextures ? "rigPartDescriptorToSkinPartTexture" : "savedRigPartDescriptorToSkinPartTexture") + ")");
  }
  _savedTextures = savedTextures;
  _textures = textures;
  RebuildVariants();
}

void UserGeneratedCharacterSkinPartOption::RebuildVariants() {
  // Empties both lists first. Otherwise a second call would add its variants behind those of the
  // first.
  UnloadSkinParts();
  // The definition must be a CharacterSkinPartOption, since the result of the cast is used at
  // once.
  for (const Shared<RigVariant>& authored : _definition.As<CharacterSkinPartOption>()->GetVariants()) {
    const auto variant = MakeShared<UserGeneratedRigVariant>();
    variant->Rig = authored->GetRig();
    for (Ref<CharacterSkinPart> authoredPart : authored->GetSkinParts()) {
      const auto part = MakeAsset<UserGeneratedCharacterSkinPart>();
      // The part is listed before its texture is looked up. If that lookup throws for a missing
      // key, UnloadSkinParts still finds the part.
      _skinParts.Add(part);
      part->Authored = authoredPart;
      part->Picture = _textures[*authoredPart->GetRigPart()->GetNameDescriptor()];
      variant->SkinParts.Add(part);
    }
    _variants.Add(variant);
  }
}

void UserGeneratedCharacterSkinPartOption::UnloadSkinParts() {
  for (Ref<Asset> part : _skinParts) {
    if (part) part->Unload();
  }
  _skinParts.Clear();
  // The variants refer to the parts that were just unloaded, so they have to go with them.
  _variants.Clear();
}

void UserGeneratedCharacterSkinPartOption::Unload() {
  // The parts go before the textures they draw with, and the option itself goes last. Fallback
  // textures in the map stay loaded, as they belong to the authored content.
  UnloadSkinParts();
  UserGeneratedCharacterSkinPartUtils::UnloadUserTextures(_textures);
  Asset::Unload();
}

/// Marks an option as one that the player paints: each slot that wears it brings its own pictures.
class SlotUserGeneratedCharacterSkinPartOptionConversionStrategy
    : public CharacterCustomizationSlotOptionConversionStrategy {
  Ref<ICharacterOption> ConvertToOption(Ref<CharacterOption> optionDefinition,
                                        Shared<CharacterCustomizationSlot> slot) const override {
    // A slot without pictures shows the authored ones.
    const auto saved = slot->UserGeneratedSkinParts ? slot->UserGeneratedSkinParts : UserGeneratedSkinPartMap();
    const auto option = UserGeneratedCharacterSkinPartOption::Create(optionDefinition);
    // The second map is built from the definition's fallbacks, so a picture that can't be loaded
    // is already replaced by the authored one when the variants are built.
    option->SetRigPartDescriptorSkinPartTextureLookups(
        saved, UserGeneratedCharacterSkinPartUtils::ConvertToRuntimeRigPartDescriptorToSkinPartTexture(
                   saved, optionDefinition));
    return option;
  }

  FIELDS(CharacterCustomizationSlotOptionConversionStrategy)
};

REGISTER(SlotUserGeneratedCharacterSkinPartOptionConversionStrategy)

}  // namespace Corvane::World
