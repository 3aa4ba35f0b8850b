/*
 * Gives a folded garment the player's pictures and carries them between the saved prop, the
 * renderers and the wearer. The SetSkinParts overloads all end in the one that takes both maps,
 * which unloads the former assets, builds a new option and shows its textures. The option and the
 * sprites are unloaded together, unless TakeOption has passed the option on to a wearer. When such
 * a garment is folded again, the strategy at the end spawns the default prop and hands it the worn
 * option's saved names.
 */
#include "game/Gameplay/characters/wardrobe/UserGeneratedWardrobePropComponent.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartOption.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

Ref<ICharacterSkinPartOption> UserGeneratedWardrobePropComponent::GetOption() const { return _option; }

Ref<ICharacterSkinPartOption> UserGeneratedWardrobePropComponent::TakeOption() {
  // Emptying the field keeps UnloadOwnAssets from unloading what is now worn. OnSave reads the
  // option unchecked, so it needs a new one from SetSkinParts first.
  return std::exchange(_option, nullptr);
}

void UserGeneratedWardrobePropComponent::SetSkinParts(const UserGeneratedSkinPartMap& savedTextures,
                                                      const SkinPartTextureMap& textures) {
  // Runs before the maps are read, so savedTextures must not refer into this component's own
  // current option.
  UnloadOwnAssets();
  _option = UserGeneratedCharacterSkinPartOption::Create(GetOptionDefinition());
  _option->SetRigPartDescriptorSkinPartTextureLookups(savedTextures, textures);
  ApplyTexturesToRenderers();
}

void UserGeneratedWardrobePropComponent::SetSkinParts(const UserGeneratedSkinPartMap& savedTextures) {
  SetSkinParts(savedTextures, UserGeneratedCharacterSkinPartUtils::ConvertToRuntimeRigPartDescriptorToSkinPartTexture(
                                  savedTextures, GetOptionDefinition()));
}

void UserGeneratedWardrobePropComponent::SetSkinParts(const SkinPartTextureMap& textures) {
  // Goes by way of the saved form, from which textures are loaded anew; those passed in aren't
  // taken over.
  SetSkinParts(UserGeneratedCharacterSkinPartUtils::ConvertToSavedRigPartDescriptorToSkinPartTexture(textures));
}

void UserGeneratedWardrobePropComponent::SetSkinParts(const std::vector<DrawnSkinPart>& drawings) {
  SetSkinParts(UserGeneratedCharacterSkinPartUtils::ConvertToSavedRigPartDescriptorToSkinPartTexture(drawings));
}

void UserGeneratedWardrobePropComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  GetProp()->SetSpawnSource(PropSpawnSource::None);  // older versions counted it among what spawners make
  const bool hasPictures = savedProp && savedProp->UserGeneratedWardrobeSkinParts;
  // Without saved pictures the map is empty, so no renderer is changed. The clone keeps the prop
  // from sharing its map with the saved data.
  SetSkinParts(hasPictures ? savedProp->UserGeneratedWardrobeSkinParts.Clone() : UserGeneratedSkinPartMap());
}

void UserGeneratedWardrobePropComponent::OnSave(Shared<SavedProp> savedProp) {
  // Comes before the names are written, so that pictures still waiting are stored when the saved
  // prop refers to them.
  UserGeneratedCharacterSkinPartUtils::StorePendingPictures();
  savedProp->UserGeneratedWardrobeSkinParts = _option->GetSavedRigPartDescriptorToSkinPartTexture().Clone();
}

void UserGeneratedWardrobePropComponent::ApplyTexturesToRenderers() {
  constexpr Vector2 CenterPivot(0.5f, 0.5f);
  constexpr Vector2 BottomPivot(0.5f, 0);

  for (const StringSpriteRendererPair& pair : _rigPartDescriptorToSpriteRenderer) {
    const Ref<Texture> texture = _option->GetRigPartDescriptorToSkinPartTexture().GetOrDefault(pair.Key);
    // A part without a picture keeps the sprite its renderer already has.
    if (!texture) continue;
    // The sprite covers the whole texture. At 200 by 100 the pivot lies at (100, 0) for "Folded",
    // the middle of the bottom edge, and at (100, 50) for other parts.
    _sprites.Add(Sprite::Create(texture, Rect(0, 0, texture->GetWidth(), texture->GetHeight()),
                                pair.Key == "Folded" ? BottomPivot : CenterPivot));
    pair.Value->SetSprite(_sprites.Last());
  }
}

// Leaves the list and the option empty, so that a second call, as from Destroyed, finds nothing to
// unload.
void UserGeneratedWardrobePropComponent::UnloadOwnAssets() {
  for (const Ref<Sprite>& sprite : _sprites) {
    if (sprite) sprite->Unload();
  }
  _sprites.Clear();
  if (const auto option = std::exchange(_option, nullptr)) option->Unload();
}

/// The folded garment gets the pictures of the one that was worn.
class UserGeneratedClothingFoldedPropSpawnStrategy : public FoldedPropSpawnStrategy {
  void SpawnAsFoldedPropObjects(Ref<SceneObject> spawner, Ref<ICharacterSkinPartOption> option, Vector3 position,
                                List<Ref<SceneObject>> spawnedObjects, bool fallToSurface) const override {
    const Ref<PropComponent> folded = FoldedClothingPropSpawnUtils::SpawnAsFoldedPropUsingDefaultStrategy(
        spawner->RequireComponent<PropComponent>(), option, position, fallToSurface);
    // By their saved names, which also hold for a picture that couldn't be read this time.
    if (const auto worn = option.As<UserGeneratedCharacterSkinPartOption>()) {
      // The folded prop loads textures of its own, so it and the worn option can be unloaded
      // independently. It must carry a UserGeneratedWardrobePropComponent, as the tag is used
      // unchecked.
      folded->GetTag<UserGeneratedWardrobePropComponent>()->SetSkinParts(
          worn->GetSavedRigPartDescriptorToSkinPartTexture());
    }
    if (spawnedObjects) spawnedObjects.Add(folded->GetOwner());
  }

  FIELDS(FoldedPropSpawnStrategy)
};

REGISTER(StringSpriteRendererPair)
REGISTER(UserGeneratedWardrobePropComponent)
REGISTER(UserGeneratedClothingFoldedPropSpawnStrategy)

}  // namespace Corvane::World
