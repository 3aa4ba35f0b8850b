/*
 * Paints on a character's face with simulated fingers and follows the picture through saving, the
 * next visit and erasing. Studio joins the shipped panel and painting part in a room; Enter begins
 * a visit and Leave saves the picture into the recipe. The recipe lives as long as the Studio and
 * is what carries the paint from one visit to the next. PaintAt reads the canvas of the current
 * visit, and GetWornFile tells which saved picture the recipe wears.
 */
#include "engine/assets/Assets.h"
#include "engine/graphics/RenderTexture.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/facepaint/FacePaintCanvas.h"
#include "game/screens/facepaint/FacePaintCatalog.h"
#include "game/screens/facepaint/FacePaintStickerHolder.h"
#include "game/screens/facepaint/FacePaintingMiniGameController.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/Pictures.h"

namespace Testing::FacePaintingTest {

/// A grown-up's face as on the screen, its middle at (0, 0) and 8.4 units wide, and all that paints it.
class Studio {
 public:
  PlayRoom Room;
  Shared<CharacterRecipe> Recipe = MakeShared<CharacterRecipe>();

  Studio() {
    // Otherwise a stroke could drag the view along, and places would no longer match the paint.
    PartOf<CameraDragComponent>(Room.Map, "View")->SetEnabled(false);
    Enter();
  }

  void Enter() {
    // The earlier visit is switched off, so that its canvas doesn't answer the same fingers.
    if (_place) _place->GetOwner()->SetActive(false);
    _place = Room.Put(R"({ "name": "Studio", "children": [
      { "add": true, "name": "Panel", "from": "screens/face-painting/panel" },
      { "add": true, "name": "Painting", "from": "screens/face-painting/kinds/painting" }] })");
    _place->GetTransform()->SetPosition({});
    _controller = PartOf<FacePaintingMiniGameController>(_place, "Painting");
    _controller->Initialize(_place, Recipe, false, _loader);
  }
  /// Whether the recipe wears another picture then.
  bool Leave() { return _controller->SaveAndEquipCurrentTexture(Recipe); }

  void Take(const std::string& item) {
    _controller->HandleItemSelected(Assets::Load<FacePaintItemDefinition>("catalogs/face-paint/items/" + item));
  }
  void Draw(Vector2 from, Vector2 to) {
    const int finger = Room.Press(from);
    Room.Move(finger, to);
    Room.Lift(finger);
  }
  Shade PaintAt(Vector2 place) const {
    // The face's 8.4 units fill 512 pixels, with (0, 0) in the middle: (0, 1) becomes pixel (256,
    // 316). Places more than 4.2 units from the middle lie outside the texture.
    const Vector2 pixel = (place / 8.4f + 0.5f) * 512.0f;
    const auto canvas = PartOf<FacePaintCanvas>(_place, "Painting");
    return {canvas->GetPaintTexture()->ReadPixels().Get(static_cast<int>(pixel.x), static_cast<int>(pixel.y))};
  }
  // Needs a painted picture in the recipe, so it comes after a visit that has saved one.
  Text GetWornFile() const { return Recipe->GroupIdToSlot["FacePaint"]->UserGeneratedSkinParts["FacePaint"]->Hash; }

 private:
  Shared<AssetLoader> _loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  Prop _place;
  Ref<FacePaintingMiniGameController> _controller;
};

// The colour selected when a visit begins; the tests draw with it without taking it first.
const Color Red = {0xE5 / 255.0f, 0x48 / 255.0f, 0x4D / 255.0f, 1};

TEST("each finger draws its own line, in the colour that was chosen") {
  Studio studio;
  const int first = studio.Room.Press({-2, 1});
  const int second = studio.Room.Press({-2, -1});
  studio.Room.Move(first, {2, 1});
  studio.Room.Move(second, {2, -1});
  CHECK(studio.PaintAt({0, 1}) == Red);
  CHECK(studio.PaintAt({0, -1}) == Red);
  CHECK(studio.PaintAt({0, 0}) == Color::Clear);
  CHECK(studio.PaintAt({-2, 0}) == Color::Clear);

  studio.Take("orange");  // and both go on with it
  studio.Room.Move(first, {2, 2});
  // The way up to height 2 and then back to the left gives a line that doesn't touch the red one,
  // so both colours can be read.
  studio.Room.Move(first, {0, 2});
  CHECK(studio.PaintAt({1, 2}) ==
        Assets::Load<FacePaintItemDefinition>("catalogs/face-paint/items/orange")->GetColor());
  CHECK(studio.PaintAt({0, 1}) == Red);
}

TEST("the next visit goes on from the paint, and the eraser takes that away too") {
  Studio studio;
  studio.Draw({-2, 0}, {2, 0});
  // Starts left of the face, to see that a stroke from outside leaves no paint beside it.
  studio.Draw({-6, 1}, {2, 1});
  CHECK(studio.Leave());
  const Text file = studio.GetWornFile();

  studio.Enter();
  CHECK(studio.PaintAt({1, 0}) == Red);
  CHECK(studio.PaintAt({-4.1f, 1}) == Color::Clear);  // beside the face
  // Nothing was drawn in this visit, so no new file is written and the recipe keeps the old one.
  CHECK(!studio.Leave());
  CHECK(studio.GetWornFile() == file);

  studio.Take("eraser");
  // So short a stroke clears just the place around it; the red two units away has to stay.
  studio.Draw({1, 0}, {1, 0.1f});
  CHECK(studio.PaintAt({1, 0}) == Color::Clear);
  CHECK(studio.PaintAt({-1, 0}) == Red);
  CHECK(studio.Leave());
  CHECK(studio.GetWornFile() != file);

  // With its file gone the visit has to begin with an empty canvas rather than fail.
  UserCreatedTexturesManager::DeleteFiles({studio.GetWornFile()});
  studio.Enter();
  CHECK(studio.PaintAt({-1, 0}) == Color::Clear);
}

TEST("a visit without a stroke leaves on whatever is worn, and an empty face gets an empty picture") {
  Studio studio;
  const auto slot = MakeShared<CharacterCustomizationSlot>();
  // Something worn in the same slot that wasn't painted here, and which an empty canvas must not
  // replace.
  slot->Equip("Whiskers", nullptr);
  studio.Recipe->GroupIdToSlot.Set("FacePaint", slot);
  CHECK(!studio.Leave());
  CHECK(slot->OptionDefinitionId == "Whiskers");

  slot->Unequip();
  CHECK(studio.Leave());
  CHECK(slot->OptionDefinitionId == "FacePaint");
  // The empty picture is a real file that can be loaded, not just a name in the recipe.
  CHECK(UserCreatedTexturesManager::Load(studio.GetWornFile()));
}

}  // namespace Testing::FacePaintingTest
