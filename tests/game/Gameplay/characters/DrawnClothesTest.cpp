/*
 * Follows a picture drawn for one part of a shirt through wearing, saving, folding and taking off.
 * Draw turns an encoded PNG into a map from part name to saved texture, and the Hash in each entry
 * is what a later load looks the picture up by. Converting that map back for a shirt gives either
 * the drawing or the shirt's own fallback. The tests tell the two apart by width alone: 6 for a
 * drawing and 2 for the fallbacks that MakePaintable installs, so these sizes must stay different.
 */
#include <fstream>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartOption.h"
#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"
#include "game/Gameplay/characters/wardrobe/UserGeneratedWardrobePropComponent.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropMetadataTag.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/Templates.h"

namespace Testing::DrawnClothesTest {

using namespace UserGeneratedCharacterSkinPartUtils;

// The key ties the drawing to the rig part "Top". The size claims over a million pixels a side,
// while the tests expect textures as wide as the PNG, so the picture and not this value has to
// decide what is allocated.
struct Front : Asset, IDrawableSkinPart {
  std::string GetSkinPartKey() const override { return "Top"; }
  Vector2Int GetGeneratedTextureSize() const override { return {1 << 20, 1 << 20}; }  // as a damaged save might say
};

/// The shipped T-shirt, with fallbacks that are named as its parts.
Ref<CharacterOption> MakePaintable() {
  const Ref<CharacterOption> shirt = CharacterRecipe::GetOptionDefinition("Tshirt");
  // This relies on the fallback tag being the first of the shirt's metadata; another tag put
  // before it would break the cast.
  List<Ref<Texture>> fallbacks = shirt->GetMetaData().First().As<FallbackTextureDataTag>()->FallbackTextures;
  fallbacks.Clear();
  for (const std::string part : {"SleeveFar", "Top", "SleeveNear"}) {
    // Two pixels wide, so that a part showing its fallback can't be mistaken for one showing a
    // drawing of width 6.
    fallbacks.Add(Texture::Create(Pixels(2, 2)));
    fallbacks.Last()->SetIdentity({}, "art/shirt/" + part + ".texture");
  }
  return shirt;
}

// One red drawing for "Top", always 4 high. Only the width varies, so even the 4096 wide picture
// has no more than 16384 pixels.
UserGeneratedSkinPartMap Draw(int width = 6) {
  const std::vector<DrawnSkinPart> drawings = {{MakeAsset<Front>(), EncodePng(Pixels::Filled(width, 4, {1, 0, 0, 1}))}};
  return ConvertToSavedRigPartDescriptorToSkinPartTexture(drawings);
}

TEST(
    "a drawing fits every body in its own size, and is saved by its file's name; without the file the authored look "
    "shows") {
  PlayRoom room;
  const Ref<CharacterOption> shirt = MakePaintable();
  const auto slot = MakeShared<CharacterCustomizationSlot>();
  slot->UserGeneratedSkinParts = Draw();
  // Kept from the start, because the save and the second conversion below must both arrive at this
  // same hash.
  const Text hash = slot->UserGeneratedSkinParts["Top"]->Hash;

  // The asset supplies nothing but the conversion strategy; the shirt and the slot with its drawn
  // parts are joined into a wearable option by ConvertToOption.
  const auto painted = ReadAsset<CharacterOption>(R"({ "is": "CharacterSkinPartOption", "slotOptionConversionStrategy":
      { "is": "SlotUserGeneratedCharacterSkinPartOptionConversionStrategy" } })");
  const auto option = painted->GetSlotOptionConversionStrategy()->ConvertToOption(shirt, slot);
  const Prop amos = PutCharacter(room, "Amos");
  amos->GetCharacterCustomizationComponent()->Equip(option, nullptr, 0);
  const auto front = PartOf<MeshRenderer>(amos, "Picture/Doll/Root/Hips/Body/Trunk/Top");
  CHECK(front->GetMaterial()->GetTexture("_MainTex")->GetWidth() == 6);
  const Prop child = PutCharacter(room, "Kito", {4, PlayRoom::GroundY});
  child->GetCharacterCustomizationComponent()->Equip(option, nullptr, 0);
  const auto childsFront = PartOf<MeshRenderer>(child, "Picture/Doll/Root/Hips/Body/Trunk/Top");
  CHECK(childsFront->GetMaterial()->GetTexture("_MainTex")->GetWidth() == 6);
  // Both bodies show the same 6 pixel wide picture, but each needs a mesh of its own size, so
  // sharing one mesh between them would be an error.
  CHECK(childsFront->GetMesh() != front->GetMesh());
  CHECK(amos->Save()
            ->CharacterCustomization->CharacterRecipe->GroupIdToSlot["Top"]
            ->UserGeneratedSkinParts["Top"]
            ->Hash == hash);

  // Goes from runtime textures back to the saved form. An unchanged picture must get its old hash
  // again, and only the drawn part may appear in the map.
  const auto again = ConvertToSavedRigPartDescriptorToSkinPartTexture(
      option.As<UserGeneratedCharacterSkinPartOption>()->GetRigPartDescriptorToSkinPartTexture());
  CHECK(again.Count() == 1);
  CHECK(again["Top"]->Hash == hash);

  // The map still holds the hash after its file is deleted, so the conversion has to fall back to
  // the 2 pixel wide "Top" from MakePaintable.
  UserCreatedTexturesManager::DeleteFiles({hash});
  CHECK(ConvertToRuntimeRigPartDescriptorToSkinPartTexture(again, shirt)["Top"]->GetWidth() == 2);

  // The limit includes 4096: that width is kept, while one pixel more gives the fallback of width
  // 2.
  CHECK(ConvertToRuntimeRigPartDescriptorToSkinPartTexture(Draw(4096), shirt)["Top"]->GetWidth() == 4096);
  CHECK(ConvertToRuntimeRigPartDescriptorToSkinPartTexture(Draw(4097), shirt)["Top"]->GetWidth() == 2);
}

TEST("a drawing that can't be stored serves from memory, and is stored at the next save") {
  PlayRoom room;
  const Ref<CharacterOption> shirt = MakePaintable();
  const std::filesystem::path folder = UserCreatedTexturesManager::GetBasePath().lexically_normal();
  std::filesystem::remove_all(folder);
  // A plain file now has the folder's name, so nothing can be created below it. The temporary
  // stream closes at the end of this statement, before Draw tries to store its picture.
  std::ofstream(folder) << "in the way";

  const UserGeneratedSkinPartMap saved = Draw();
  TakeErrors();
  // Loading by hash finds no file, yet the conversion below still yields width 6, which shows that
  // it is served from memory.
  CHECK(!UserCreatedTexturesManager::Load(saved["Top"]->Hash));
  CHECK(ConvertToRuntimeRigPartDescriptorToSkinPartTexture(saved, shirt)["Top"]->GetWidth() == 6);

  // The blocking file has to go first, or the folder couldn't be set up under the same name.
  std::filesystem::remove(folder);
  UserCreatedTexturesManager::TrySetupDirectory();
  // Amos doesn't wear the drawing. Saving a character is enough to write pictures that are still
  // waiting.
  PutCharacter(room, "Amos")->Save();
  CHECK(UserCreatedTexturesManager::Load(saved["Top"]->Hash));
}

TEST("a folded drawing keeps its pictures through a save, through being worn, and when it comes off again") {
  PlayRoom room;
  const Ref<CharacterOption> shirt = MakePaintable();
  // Swaps the plain wardrobe component for the one that takes drawn parts, and maps "Top" to the
  // sprite of "Picture", whose width then tells which picture is shown.
  const Prop painted = room.Define(R"({ "name": "Painted", "from": "wardrobe/kinds/garment", "garment": "tshirt",
    "picture": "art/wardrobe/folded-tshirt.tone", "components": [
      { "is": "WardrobePropComponent", "remove": true },
      { "add": true, "is": "UserGeneratedWardrobePropComponent", "wardrobeOption": "catalogs/options/tshirt",
        "rigPartDescriptorToSpriteRenderer": [{ "key": "Top", "value": "#Picture" }] }] })");
  const auto widthOf = [](Prop folded) {
    return PartOf<SpriteRenderer>(folded, "Picture")->GetSprite()->GetRect().Width;
  };
  room.Put("Painted", {4, -3})->GetTag<UserGeneratedWardrobePropComponent>()->SetSkinParts(Draw());
  // The prop is looked up by name again after reopening, so the width comes from what was restored
  // and not from the handle that SetSkinParts was called on.
  room.Reopen();
  CHECK(widthOf(room.Find("Painted")) == 6);

  const Prop amos = PutCharacter(room, "Amos");
  room.Drag(room.Find("Painted"), {0, -1.5f});
  CHECK(!room.Find("Painted"));
  const auto front = PartOf<CharacterSkinPartComponent>(amos, "Picture/Doll/Root/Hips/Body/Trunk/Top");
  CHECK(front->GetMeshRenderer()->GetMaterial()->GetTexture("_MainTex")->GetWidth() == 6);

  // Makes the shirt's folded prop spawn as "Painted", which has a sprite that can take the
  // drawing.
  room.GetLifeTime()->SetPrefab(shirt.As<CharacterSkinPartOption>()->GetFoldedProp(), painted->GetOwner());
  const auto designed = ReadAsset<CharacterSkinPartOption>(R"({ "is": "CharacterSkinPartOption",
      "foldedPropSpawnStrategy": { "is": "UserGeneratedClothingFoldedPropSpawnStrategy" } })");
  List<Ref<SceneObject>> spawned;
  // Spawned while the shirt is still worn, since the drawing is taken from the option on the front
  // part. The width is checked only after Drop, so the folded picture must outlive the worn one.
  designed->GetFoldedPropSpawnStrategy()->SpawnAsFoldedPropObjects(amos->GetOwner(), front->GetSkinPartOption(),
                                                                   {3, -2, 0}, spawned, true);
  amos->GetCharacterCustomizationComponent()->Drop({shirt->GetGroup()});
  CHECK(widthOf(spawned.First()->RequireComponent<PropComponent>()) == 6);
}

TEST("a hero figure gives on a painted shirt with its picture") {
  PlayRoom room;
  const Prop figure = room.Put("BigHeroFigure");
  const Prop painted = room.Put("FoldedPaintedTshirt", {-7, -3});
  painted->GetTag<UserGeneratedWardrobePropComponent>()->SetSkinParts(Draw());
  // Dresses the figure directly; the tap below then has to pass the shirt on to Amos, who stands
  // at the figure's mat.
  figure->GetTag<EquipWardrobeItemComponent>()->EquipWardrobeItem(painted);
  const Prop amos = PutCharacter(room, "Amos", figure->GetTransform()->Find("Mat")->GetPosition());
  room.Tap(PlaceOf(figure) + Vector2(0, 2.2f));
  const auto front = PartOf<MeshRenderer>(amos, "Picture/Doll/Root/Hips/Body/Trunk/Top");
  CHECK(front->GetMaterial()->GetTexture("_MainTex")->GetWidth() == 6);
}

}  // namespace Testing::DrawnClothesTest
