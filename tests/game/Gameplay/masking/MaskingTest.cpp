/*
 * Draws masked props and reads single pixels to see where a mask cuts them. Planks of a plain
 * colour are laid into containers that have a mask, and a pixel at a known offset from the plank's
 * place tells whether that bit is visible. The expected edges follow from the position and width
 * of each mask, so moving a prop or resizing a mask means working out the sampled offsets again.
 */
#include "engine/graphics/Screen.h"
#include "game/Gameplay/masking/MaskController.h"
#include "game/Gameplay/masking/MaskedBehaviour.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayRoom.h"

namespace Testing::MaskingTest {

/// A coloured plank, 6 wide, from 1 below its origin up to it. Things rest 0.1 above it.
Prop PutPlank(PlayRoom& room, const std::string& name, const std::string& color, Vector2 place) {
  return room.Put(R"({ "name": ")" + name +
                      R"(", "components": [{ "add": true, "is": "MaskedBehaviour" }], "children": [
      { "add": true, "name": "Top", "from": "test/surface", "at": [0, 1.5] },
      { "add": true, "name": "Plank", "at": [0, 1], "components": [{ "is": "SpriteRenderer", "sprite": "art/common/mask",
        "drawMode": "Stretched", "size": [6, 1], "color": ")" +
                      color + R"(" }] }] })",
                  place);
}

/// What is on it shows only within 1 to either side.
Prop PutWindow(PlayRoom& room, const std::string& name, float x) {
  return room.Put(R"({ "name": ")" + name + R"(", "from": "test/furniture", "children": [
      { "add": true, "name": "Mask", "from": "kinds/parts/mask", "at": [0, 7], "cuts": ["#Top"], "size": [2, 7],
        "components": [{ "is": "MaskController", "maskInteraction": "VisibleInsideMask" }] }] })",
                  {x, 0});
}

TEST("a prop in a container is cut, what lies on it too, never by the neighbour's mask, and both are whole outside") {
  PlayRoom room;
  const Color red(1, 0, 0), green(0, 1, 0);
  PutWindow(room, "Left", -2.6f);
  // A mask with nothing to cut is idle, as the last check of this test shows for the right one.
  // The acorn gives the left mask something to do while the plank is tested.
  room.Put("Acorn", {-2.6f, 0});
  const Prop right = PutWindow(room, "Right", 0);
  const Prop lower = PutPlank(room, "Lower", "#FF0000", {0, 0});
  const Prop upper = PutPlank(room, "Upper", "#00FF00", {0, 2});
  // The second plank has to lie on the first, not beside it in the container, or the test wouldn't
  // cover a mask that reaches through a parent.
  REQUIRE((lower->GetParentProp() == right && upper->GetParentProp() == lower));
  const auto shows = [&](Prop plank, float x, Color color) {
    return ShadeAt(PlaceOf(plank).x + x, PlaceOf(plank).y + 0.8f) == color;
  };

  // The right mask spans -1 to 1, so 0.9 is inside and 1.1 outside, though the plank itself
  // reaches to 3. At -2.6 the plank lies behind the middle of the left mask, which must not reveal
  // it.
  CHECK((shows(lower, 0.9f, red) && shows(upper, 0.9f, green)));
  CHECK((!shows(lower, 1.1f, red) && !shows(upper, 1.1f, green)));
  CHECK(!shows(lower, -2.6f, red));

  room.Drag(lower, {5, 0});
  // Offsets count from each plank's present place, so 2 to the side was hidden before and shows
  // now. The upper plank came along with the lower one.
  CHECK((shows(lower, 2, red) && shows(upper, 2, green)));
  CHECK(!right->GetTag<MaskController>()->IsMasking());
}

TEST("the mask of an upper bunk cuts nothing in the lower one") {
  PlayRoom room;
  const Prop bunk = room.Put(R"({ "name": "Bunk", "from": "test/furniture", "children": [
      { "add": true, "name": "Upper", "from": "test/surface", "at": [0, 4] },
      { "add": true, "name": "Mask", "from": "kinds/parts/mask", "at": [0, 6], "cuts": ["#Upper"], "size": [8, 8] }] })");
  // Both planks start 8 to the side, clear of the bunk, so that neither lands in it before it is
  // put on its own surface.
  const Prop lower = PutPlank(room, "LowerPlank", "#FF0000", {8, 0});
  const Prop upper = PutPlank(room, "UpperPlank", "#00FF00", {-8, 0});
  for (const Ref<PropParent> surface : bunk->GetTags().GetPropParents()) {
    // Placed directly, as a drop from above might end on the wrong level.
    surface->ForceAddChild(surface->GetName() == "Upper" ? upper : lower, surface->GetTransform()->GetPosition(),
                           false);
  }
  room.Settle();
  const auto shade = [](Prop plank) { return ShadeAt(PlaceOf(plank).x, PlaceOf(plank).y + 0.8f); };
  CHECK(shade(lower) == Color(1, 0, 0));
  // This mask names no interaction and hides what is inside it, so the upper plank is gone in the
  // middle, where the lower one still shows.
  CHECK(shade(upper) != Color(0, 1, 0));
}

TEST("masks nest, and one that is switched off lets go") {
  PlayRoom room;
  const Prop outer = PutWindow(room, "Outer", 0);
  room.Put(R"({ "name": "Inner", "components": [{ "add": true, "is": "MaskedBehaviour" }], "children": [
      { "add": true, "name": "Top", "from": "test/surface", "at": [0, 1.5] },
      { "add": true, "name": "Mask", "from": "kinds/parts/mask", "at": [0.5, 5], "cuts": ["#Top"], "size": [2, 5],
        "components": [{ "is": "MaskController", "maskInteraction": "VisibleInsideMask" }] }] })");
  const Prop plank = PutPlank(room, "Plank", "#FF0000", {0, 2});
  const auto shown = [&] {
    std::string places;
    // The outer mask spans -1 to 1 and the inner one, shifted by 0.5, spans -0.5 to 1.5. Only 0.7
    // lies in both. With the outer one off, 1.2 appears too, while -0.7 stays hidden by the inner
    // one.
    for (const float x : {-1.2f, -0.7f, 0.7f, 1.2f})
      places += ShadeAt(x, PlaceOf(plank).y + 0.8f) == Color(1, 0, 0) ? '#' : '.';
    return places;
  };
  CHECK(plank->GetMaskedBehaviour()->GetCurrentMaskedDepth() == 2);
  CHECK(shown() == "..#.");
  outer->GetTag<MaskController>()->SetEnabled(false);
  CHECK(shown() == "..##");
}

}  // namespace Testing::MaskingTest
