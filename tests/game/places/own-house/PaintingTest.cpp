/*
 * Holds paint brushes against two walls in builder mode and compares what a wall shows with the
 * option it has stored. PaintRoom builds the walls and offers Hold, which returns a finger that
 * the caller has to lift. While the finger is down the look alone changes; lifting it stores the
 * option and uses up the brush. Later tests edit the saved text to bring in an unknown paint, and
 * carry a brush that never got any.
 */
#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/places/own-house/BuilderPaintableSurfaceComponent.h"
#include "game/places/own-house/BuilderPainterComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::Painting {

constexpr Vector2 West(-4, 1), East(4, 1), Nowhere(0, 1);

/// Two walls, the left one with a wallpaper and the right one without paint.
class PaintRoom : public PlayRoom {
 public:
  PaintRoom() {
    // Both walls come from the same painted kind with a wallpaper. The override on East's Paint
    // child sets its subcategory and option to null, which is why GetPaint starts as "none" there.
    Define(R"({ "name": "Walls", "from": "test/furniture", "entry": { "labels": { "allLabels": ["Standable"] } },
      "children": [
        { "add": true, "name": "West", "at": [-6, 6], "from": "places/own-house/kinds/painted", "width": 4, "height": 3,
          "paint": "wallpaper", "order": -100 },
        { "add": true, "name": "East", "at": [2, 6], "from": "places/own-house/kinds/painted", "width": 4, "height": 3,
          "paint": "wallpaper", "order": -100, "children": [{ "name": "Paint", "components": [
            { "is": "BuilderPaintableSurfaceComponent", "subcategory": null, "option": null }] }] }] })");
    Put("Walls", {0, GroundY});
    Session->SetBuilderModeActive(true);
    Session->GetMap()->GetCameraDragComponent()->ScrollIfPointerIsOffscreen = false;  // there is no panel
  }

  /// A finger holds the paint there.
  int Hold(const char* paint, Vector2 place) {
    const auto& catalogs = ApplicationConfig::Instance()->GetCatalogIndex()->GetBuilder();
    // The brush is kept in the member because CarryOn needs it later to move the same finger on.
    // Another Hold replaces it.
    Brush = Put("PaintBrush", {0, GroundY});
    // The tip gets its paint before the brush is carried, so it already has a colour when it
    // reaches the wall.
    PartOf<BuilderPainterComponent>(Brush, "Tip")
        ->Initialize(catalogs.GetColorSubcategory(), catalogs.GetColorOptionCatalog()->GetEntry(paint));
    return Carry(Brush, place);
  }

  std::string GetPaint(const char* wall) const {
    const auto paint =
        PartOf<BuilderPaintableSurfaceComponent>(Find("Walls"), std::string(wall) + "/Paint")->GetOption();
    return paint ? paint->GetId().ToString() : "none";
  }
  /// What is seen of it, as the colour of its material; white when there is none.
  Color GetLook(const char* wall) const {
    // This reads the renderer's material and not the stored option, so a preview shows up here
    // while GetPaint still gives the old value.
    const Ref<Material> material = PartOf<Renderer>(Find("Walls"), wall)->GetSharedMaterial();
    return material ? material->GetColor("_Color") : Color::White;
  }

  Prop Brush;
};

TEST("Paint spreads over the wall that it is held to, goes back when it is taken away, and stays when it is let go") {
  PaintRoom room;
  const Color sun = ApplicationConfig::Instance()
                        ->GetCatalogIndex()
                        ->GetBuilder()
                        .GetColorOptionCatalog()
                        ->GetEntry("PaintSun")
                        ->GetColor();
  const int finger = room.Hold("PaintSun", East);
  room.Settle();
  CHECK(room.GetLook("East") == sun);
  // The paint is seen but not yet stored, since the finger is still down.
  CHECK(room.GetPaint("East") == "none");

  room.CarryOn(finger, room.Brush, West);
  room.Settle();
  CHECK(room.GetLook("East") == Color::White);
  CHECK(room.GetLook("West") == sun);

  room.Lift(finger);
  CHECK(room.GetPaint("West") == "PaintSun");
  room.Settle();
  CHECK(room.GetLook("West") == sun);
  CHECK(room.Count("PaintBrush") == 0);

  // A moment is enough. Beside the walls nothing happens.
  room.Lift(room.Hold("PaintMint", East));
  // There was no Settle between holding and lifting, so the option has to be stored without
  // waiting for the paint to finish spreading.
  CHECK(room.GetPaint("East") == "PaintMint");
  room.Lift(room.Hold("PaintRose", Nowhere));
  CHECK(room.Count("PaintBrush") == 0);

  room.Reopen();
  CHECK(room.GetPaint("West") == "PaintSun");
  CHECK(room.GetPaint("East") == "PaintMint");
  CHECK(room.GetLook("West") == sun);
}

TEST("Paint finds the wall behind a toy that could be painted too") {
  PaintRoom room;
  room.Session->SetBuilderModeActive(false);
  room.Put("ToyElephant", {4, PlayRoom::GroundY});
  room.Session->SetBuilderModeActive(true);
  const Vector2 toy = PlaceOf(room.Find("ToyElephant")) + Vector2(0, 0.4f);
  // Lowering the walls to y = -7 puts the origin of East, which is 6 higher, at -1. That brings
  // the wall behind the toy, which stands at x = 4 like the East point.
  room.Find("Walls")->GetTransform()->SetPosition(Vector3(0, -7, 0));
  room.Lift(room.Hold("PaintSun", toy));
  CHECK(room.GetPaint("East") == "PaintSun");
}

TEST("Paint that this version doesn't know is reported, and stays in the saved place until the wall is painted") {
  PaintRoom room;
  room.Lift(room.Hold("PaintSun", West));
  room.Lift(room.Hold("PaintSun", East));
  std::string saved = room.Save();
  // Both names have 8 letters, so replacing one in place moves nothing else in the saved text, and
  // the search can go on from the next letter.
  for (size_t at = saved.find("PaintSun"); at != std::string::npos; at = saved.find("PaintSun", at + 1)) {
    saved.replace(at, 8, "PaintNew");
  }

  room.Reopen(saved);
  // There is one error for each wall. Each then falls back to what its definition gives it: the
  // wallpaper on West, nothing on East.
  CHECK(TakeErrors().size() == 2);
  CHECK(room.GetPaint("West") == "PatternWallpaper");
  CHECK(room.GetPaint("East") == "none");
  CHECK(room.GetLook("East") == Color::White);

  room.Lift(room.Hold("PaintMint", West));
  const std::string again = room.Save();
  CHECK(again.find("PaintMint") != std::string::npos);
  // Equal first and last positions mean that the name occurs at most once, and the next check
  // rules out that it is missing. So painting West removed its unknown paint, and East's was
  // written back.
  CHECK(again.find("PaintNew") == again.rfind("PaintNew"));
  CHECK(again.find("PaintNew") != std::string::npos);
}

TEST("A brush without paint is a toy: it leaves the walls alone, and stays where it is put") {
  PaintRoom room;
  const Color before = room.GetLook("West");
  // Put is used here instead of Hold, so Initialize is never called and the tip has no paint.
  // Unlike the painted brushes, this one must still exist after it is let go.
  room.Brush = room.Put("PaintBrush", {0, room.GroundY});
  const int finger = room.Carry(room.Brush, West);
  room.Settle();
  CHECK(room.GetLook("West") == before);
  room.Lift(finger);
  room.Settle();
  CHECK(room.Count("PaintBrush") == 1);
}

}  // namespace Testing::Painting
