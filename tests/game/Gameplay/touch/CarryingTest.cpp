/*
 * Plays fingers on props and checks how a press turns into a carry, how the prop follows, and how
 * it comes down. A press alone doesn't carry a toy yet, so tests wait or step frames before they
 * expect a drag. Besides positions, several tests check the session's lists of active and
 * potential drags, which must be empty once no finger holds anything, however the hold ended.
 */
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "tests/support/PlayRoom.h"

namespace Testing::CarryingTest {

bool IsCarried(Prop prop) { return prop->GetMovableComponent()->IsDragActive(); }

float CameraX(PlayRoom& room) { return room.Session->GetWorldCamera()->GetTransform()->GetPosition().x; }

TEST("holding lifts a toy, it grows and follows the finger, and lands once on what is below") {
  PlayRoom room;
  const Prop desk = room.Put(R"({ "name": "Desk", "from": "test/furniture" })", {3, 0});
  const Prop acorn = room.Put("Acorn", {-3, 0});
  int landings = 0;
  const Connection landed = room.GetBus()->OnPropLanded.Add([&](Prop) { ++landings; });

  room.Tap(acorn);
  // The wait is longer than the hold that lifts a toy, so a lift still pending from the tap would
  // show here.
  Wait(0.3);
  CHECK_FALSE(IsCarried(acorn));

  const int finger = room.Press({-3, -2.5f});
  // At 60 frames per second, 7 frames are 0.117 s and 9 are 0.15 s. The lift has to happen in
  // between, so a changed hold time fails here.
  Step(7);
  CHECK_FALSE(IsCarried(acorn));
  Step(2);
  CHECK(IsCarried(acorn));
  CHECK(acorn->GetParentSurface() == room.Session->GetMap()->GetDragParent());

  Wait(0.3);
  // The lifted toy hangs half a unit above the finger, which is at y = -2.5.
  CHECK(IsNear(PlaceOf(acorn), {-3, -2}));
  CHECK(acorn->GetTransform()->GetLocalScale().x == doctest::Approx(1.237).epsilon(0.001));
  room.Move(finger, {3, 1.5f});
  // The way from {-3, -2} is (6, 4), of which (5.4, 3.6) is covered.
  CHECK(IsNear(PlaceOf(acorn), {2.4f, 1.6f}));  // nine tenths of the way
  // The velocity counts the finger's whole step, not the part that the toy has followed: (6, 4) *
  // 60 / 8 = (45, 30) units per second.
  CHECK(IsNear(acorn->GetMovableComponent()->GetLastAverageVelocity(), Vector2(6, 4) * 60.0f / 8.0f));
  Step(5);

  room.Lift(finger);
  // The desk is the parent as soon as the finger lifts, while the toy is still in the air. The
  // landing is told later, and only once.
  CHECK(acorn->GetParentProp() == desk);
  Wait(0.2);
  CHECK(landings == 0);
  Wait(0.1);  // 3 units take 0.26 s
  CHECK(landings == 1);
  room.Settle();
  CHECK(landings == 1);
  CHECK(IsNear(PlaceOf(acorn), {3, -1}));
  CHECK(acorn->GetTransform()->GetLocalScale() == Vector3(1));
  CHECK(CameraX(room) == 0);
}

TEST("what is only pressed, however long, lies again just as it lay, unless its place has moved away") {
  PlayRoom room;
  const Prop tray = room.Put(
      R"({ "name": "Tray", "children": [{ "add": true, "name": "Top", "from": "test/surface", "at": [0, 1] }] })",
      {3, 0});
  const Prop pebble = room.Put("Pebble", {3, 0});
  const Prop acorn = room.Put("Acorn", {-3, -3.5f});
  room.Settle();
  REQUIRE(pebble->GetParentProp() == tray);
  for (const Prop& toy : {pebble, acorn}) {
    const Ref<PropParent> surface = toy->GetParentSurface();
    // Putting a toy back where it lay must not count as a change of position, so this time is
    // compared after the lift.
    const DateTime order = toy->GetMovableComponent()->GetLastPositionChange();
    const Vector2 place = PlaceOf(toy);
    const int finger = room.Press(toy);
    Wait(0.4);
    // A shift of 0.2 is small enough to count as holding still, although the toy is already being
    // carried.
    room.Move(finger, Vector2(toy->GetMovableComponent()->GetTouch()->GetInitialWorldPosition()) + Vector2(0.2f, 0));
    REQUIRE(IsCarried(toy));
    room.Lift(finger);
    room.Settle();
    CHECK(toy->GetParentSurface() == surface);
    CHECK(IsNear(PlaceOf(toy), place));
    CHECK(toy->GetMovableComponent()->GetLastPositionChange() == order);
  }

  const int finger = room.Press(pebble);
  Wait(0.4);
  // A second finger takes the tray away while the pebble is held. The pebble can't return to its
  // old place, so it falls to the map at x = 3 instead of following the tray to -6.
  room.Carry(tray, {-6, 0});
  room.Lift(finger);
  room.Settle();
  CHECK(pebble->GetParentProp() == room.Map);
  CHECK(PlaceOf(pebble).x == doctest::Approx(3).epsilon(0.01));
}

TEST("five fingers carry five toys; a lost finger drops its toy, a pause all") {
  PlayRoom room;
  std::vector<Prop> toys;
  std::vector<int> fingers;
  for (float x : {-4, -2, 0, 2, 4}) {
    toys.push_back(room.Put("Acorn", {x, 0}));
    fingers.push_back(room.Carry(toys.back(), {x + 0.5f, 2}));
  }
  for (int i = 0; i < 5; ++i) CHECK(IsNear(PlaceOf(toys[i]), {2 * i - 3.5f, 2}));

  // Only the toy of this finger may fall; the other four drags go on.
  InputFeed::LoseFinger(fingers[1]);
  Step();
  CHECK(toys[1]->IsFallingDown());
  CHECK(room.Session->GetActiveDrags().Count() == 4);

  // The test never lifts the remaining fingers, so it is the pause that has to end their drags and
  // clear both lists.
  room.Game.Pause();
  room.Settle();
  for (Prop toy : toys) CHECK(PlaceOf(toy).y == doctest::Approx(PlayRoom::GroundY));
  CHECK(room.Session->GetActiveDrags().IsEmpty());
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());
}

TEST("the last finger on a toy steers it") {
  PlayRoom room;
  const Prop acorn = room.Put("Acorn");
  const int first = room.Carry(acorn, {0, 1});
  const int second = room.Press(acorn);
  room.CarryOn(second, acorn, {3, 1});
  // The toy must neither fall nor jump back to the first finger at {0, 1}, because the second one
  // steers it now.
  room.Lift(first);
  CHECK(IsNear(PlaceOf(acorn), {3, 1}));
  room.Lift(second);
  CHECK(acorn->IsFallingDown());
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());
}

TEST("a toy that is switched off under the finger comes down, and leaves no finger behind") {
  PlayRoom room;
  const Prop acorn = room.Put("Acorn");
  // The test body runs once for each subcase, so either state starts in a new room and only one of
  // the two lines presses the toy.
  SUBCASE("while it is carried") { room.Carry(acorn, {0, 2}); }
  SUBCASE("before it is lifted") { room.Press(acorn); }
  acorn->GetMovableComponent()->SetEnabled(false);
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());

  // The finger is still down here. Switching the component on again must not resume the drag: the
  // toy has to come to rest on the ground.
  acorn->GetMovableComponent()->SetEnabled(true);
  room.Settle();
  CHECK(room.Session->GetActiveDrags().IsEmpty());
  CHECK(IsNear(PlaceOf(acorn), {0, PlayRoom::GroundY}));
}

TEST("a carried toy stays in the picture, and scrolls the room only at its edge") {
  PlayRoom room;
  const Prop acorn = room.Put("Acorn");
  const int finger = room.Carry(acorn, {6, 0});
  Wait(0.3);
  CHECK(CameraX(room) == 0);

  room.Move(finger, {8.4f, 4.7f});
  Wait(2);
  CHECK(CameraX(room) > 11);
  // Places are in world units, so the toy's x grows with the camera. With the camera beyond 11, it
  // is less than 8.5 from the middle of the picture. Its height is held at 4.1, below the finger's
  // 4.7.
  CHECK(IsNear(PlaceOf(acorn), {19.5f, 4.1f}));
}

TEST("content can bind a prop to an axis and a range, and let it keep the grip") {
  PlayRoom room;
  const Prop slider = room.Put(R"({ "name": "Bead", "components": [{ "is": "MovableComponent", "axisConstraints": "Y",
    "positionConstraints": "X", "minMaxPositionX": [-2, 3], "dragOffsetCategory": "None", "scaleOnDrag": false }] })");
  // The finger grips 0.4 to the right of the middle and keeps that distance: at 1.4 the bead is at
  // 1. At 5 it would be at 4.6, which the range cuts to 3. The height stays at -3 throughout.
  const int finger = room.Press({0.4f, -2.5f});
  Wait(0.3);
  room.Move(finger, {1.4f, 2});
  CHECK(IsNear(PlaceOf(slider), {1, -3}));
  room.Move(finger, {5, 2});
  CHECK(IsNear(PlaceOf(slider), {3, -3}));
  CHECK(slider->GetTransform()->GetLocalScale() == Vector3(1));
}

TEST("what keeps its grip stays at a finger that flies off at once") {
  PlayRoom room;
  const Prop swan = room.Put(R"({ "name": "Swan", "components": [
    { "is": "MovableComponent", "dragOffsetCategory": "None", "scaleOnDrag": false }] })");
  const int finger = room.Press({0.4f, -2.5f});
  // The finger leaves before the hold time is over. Its whole way (3, 4) still counts from the
  // press, which takes the swan from {0, -3} to {3, 1}.
  room.Move(finger, {3.4f, 1.5f});
  Wait(0.5);
  CHECK(IsNear(PlaceOf(swan), {3, 1}));
}

TEST("furniture moves in the builder only, stands on the map only, and its outline tells whether it would fall") {
  PlayRoom room;
  room.Put(R"({ "name": "Desk", "from": "test/furniture" })", {3, 0});
  const Prop stool =
      room.Put(R"({ "name": "Stool", "from": "test/furniture", "children": [{ "add": true, "name": "Outline",
    "components": [{ "is": "SpriteRenderer" }, { "is": "PropOutlineMaterialSetter" }] }] })",
               {-3, 0});
  const Ref<SpriteRenderer> outline = PartOf<SpriteRenderer>(stool, "Outline");
  const int tooEarly = room.Press(stool);
  // This would be long enough to lift a toy, but builder mode is still off.
  Wait(0.3);
  CHECK_FALSE(IsCarried(stool));
  room.Lift(tooEarly);

  room.Session->SetBuilderModeActive(true);
  const int finger = room.Carry(stool, {0.123f, -3.456f});
  CHECK(outline->GetColor() == MovableSettings::ValidSurfaceColor);
  // The stool is now over the desk, where a toy could land but furniture can't stand.
  room.CarryOn(finger, stool, {3, 1});
  CHECK(outline->GetColor() == MovableSettings::InvalidSurfaceColor);
  // The reported height is that of the ground, although the stool was carried to y = 1.
  CHECK(stool->GetPositionY() == doctest::Approx(PlayRoom::GroundY));
  room.Lift(finger);
  CHECK(stool->GetParentProp() == room.Map);
  CHECK(outline->GetColor() == MovableSettings::ValidSurfaceColor);
}

TEST("a trap takes a toy out of the finger's hold") {
  PlayRoom room;
  const Prop trap = room.Put(R"({ "name": "Trap", "from": "test/furniture", "children": [{ "add": true, "name": "Mouth",
    "from": "test/target", "at": [0, 3], "components": [
      { "add": true, "is": "ForceAddChildHelperComponent", "targetParent": "#Top", "reposition": true, "resetScale": true },
      { "add": true, "is": "PotentialDropActionComponent", "onPotentialDropStarted": { "call": "ForceAddChild" } }] }] })");
  const Prop acorn = room.Put("Acorn", {-4, 0});
  const int finger = room.Carry(acorn, {0.5f, 2});
  // The finger hasn't lifted: the trap took the acorn as it came over the mouth, and moving on to
  // x = 5 must not pull it out again. It ends in the middle of Top, at x = 0 and not 0.5, with its
  // scale reset.
  room.Move(finger, {5, 2});
  room.Settle();
  CHECK(acorn->GetParentProp() == trap);
  CHECK(IsNear(PlaceOf(acorn), {0, -1}));
  CHECK(acorn->GetTransform()->GetLocalScale() == Vector3(1));
}

}  // namespace Testing::CarryingTest
