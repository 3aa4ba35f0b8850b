/*
 * Drops, drags and forces props onto surfaces, each test in a room of its own, and checks which
 * parent takes them and where they come to rest. PutCarton builds the container that the tests of
 * nearest, disabled and random points share, and SurfaceOf gives the name of the surface that
 * holds a prop. Tests that call Reopen check what survives storing and loading; they look the
 * props up again by name afterwards.
 */
#include <set>

#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/surfaces/SurfaceDisablerComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::SurfaceTest {

/// Three hollows at x = -0.6, 0 and 0.6, and y = -2; the last one is for food only. Two targets lead there.
Prop PutCarton(PlayRoom& room, const std::string& container) {
  // The container type is spliced into the JSON, so the same three points serve SnapContainer and
  // RandomSnapContainer. An acorn fails the condition on Right, which leaves it Left and Middle.
  return room.Put(R"({ "name": "Carton", "from": "test/prop", "children": [{ "add": true, "name": "Rim",
    "from": "test/target", "at": [0, 1], "components": [{ "add": true, "is": "RaycastTarget", "id": "Second" },
      { "add": true, "is": ")" +
                  container + R"(" }], "children": [
      { "add": true, "name": "Left", "at": [-0.6, 0], "components": [{ "is": "SnapPoint" }] },
      { "add": true, "name": "Middle", "components": [{ "is": "SnapPoint" }] },
      { "add": true, "name": "Right", "at": [0.6, 0], "components": [{ "is": "SnapPoint",
        "condition": { "is": "PropHasLabelCondition", "propLabel": "Food", "checkOtherProp": true } }] }] }] })");
}

std::string SurfaceOf(Prop prop) { return prop->GetParentSurface()->GetName(); }

TEST("a move from one surface to another is told in its order, and both lists follow") {
  PlayRoom room;
  const Prop desk = room.Put(R"({ "name": "Desk", "from": "test/furniture" })", {3, 0});
  const Prop acorn = room.Put("Acorn");
  const Ref<PropParent> ground = room.Session->GetGroundSurface();
  const Ref<PropParent> top = PartOf<Surface>(desk, "Top");
  std::string heard;
  const auto note = [&](const char* what) { return [&heard, what](const auto&...) { heard += what; }; };
  // All listeners write into one string, so a single comparison proves the order across both
  // surfaces, the prop and the bus.
  const Connection connections[] = {ground->OnChildRemoved.Add(note("removed ")),
                                    acorn->OnParentChanged.Add(note("parent ")),
                                    room.GetBus()->OnPropParentChanged.Add(note("bus ")),
                                    top->OnChildAdded.Add(note("added ")),
                                    top->OnChildLanded.Add(note("landed ")),
                                    room.GetBus()->OnPropLanded.Add(note("bus-landed"))};

  top->ForceAddChild(acorn, {3, -1, 0}, true);
  // The acorn already belongs to this surface, so the second call only shifts its goal from x = 3
  // to 3.5. None of the four move events may be heard again.
  top->ForceAddChild(acorn, {3.5f, -1, 0}, true);
  CHECK(heard == "removed parent bus added ");
  // The parent changes at once, but the two landing events wait until the fall is over.
  room.Settle();
  CHECK(heard == "removed parent bus added landed bus-landed");
  CHECK(IsNear(PlaceOf(acorn), {3.5f, -1}));
  CHECK_FALSE(ground->GetChildren().Contains(acorn));
  CHECK_FALSE(room.Map->GetChildren().Contains(acorn));
  CHECK(desk->GetChildren().Count() == 1);
  // Unlike ForceAddChild above, this variant throws when the parent already holds the child. The
  // message names the prop Desk, not its surface Top.
  CHECK_THROWS_WITH(top->ForceAddChildWithoutFalling(acorn), "Child Acorn already added to parent Desk");
}

TEST("the nearest free point that wants a prop receives it, and a full container lets it fall past") {
  PlayRoom room;
  const Prop carton = PutCarton(room, "SnapContainer");
  // From x = 0.9 the nearest point is Right, 0.3 away, but it wants food. Middle, 0.9 away, then
  // wins over Left, 1.5 away.
  const Prop first = room.Put("Acorn", {0.9f, 1});
  CHECK(IsNear(PlaceOf(first), {0, -2}));
  // Middle is taken now and Right refuses again, though it is nearer (0.5) than Left (0.7).
  CHECK(SurfaceOf(room.Put("Acorn", {0.1f, 1})) == "Left");
  CHECK(SurfaceOf(room.Put("Acorn", {0.1f, 1})) == "Ground");
  // The food label opens the last free point, even though the nut is dropped at the opposite end.
  CHECK(SurfaceOf(room.Put(R"({ "name": "Nut", "entry": { "labels": { "allLabels": ["Food"] } } })", {-0.9f, 1})) ==
        "Right");

  room.GetLifeTime()->Despawn(first);
  CHECK(PartOf<SnapContainer>(carton, "Rim")->GetChildren().Count() == 2);
  room.Reopen();
  CHECK(PartOf<SnapContainer>(room.Find("Carton"), "Rim")->GetChildren().Count() == 2);
  // Left would be nearest to x = -0.9, so landing in Middle shows that a restored prop still
  // occupies its point, while the despawned one has freed its own.
  CHECK(SurfaceOf(room.Put("Acorn", {-0.9f, 1})) == "Middle");
}

TEST("what a stored world has where it doesn't fit comes down beside, also out of a shut oven") {
  PlayRoom room;
  const auto put = [&](const char* id, Ref<SnapPoint> point) {
    // Forcing the child in creates the misfit that is then stored, and that the reopening has to
    // resolve.
    point->ForceAddChild(room.Put(id), point->GetTransform()->GetPosition(), false);
  };
  put("Wheelchair", PartOf<SnapPoint>(room.Put("Bed", {-4, 0}), "Mattress/Cover"));
  put("Hamster", PartOf<SnapPoint>(room.Put("Oven", {4, 0}), "Open/Tray/Line"));
  room.Reopen();
  for (const char* id : {"Wheelchair", "Hamster"}) {
    CHECK(SurfaceOf(room.Find(id)) == "Ground");
    // The ground as parent isn't enough: the Hamster was stored inside the oven and has to come
    // out switched on.
    CHECK(room.Find(id)->GetOwner()->IsActiveInHierarchy());
  }
}

TEST("what a balloon drifts past while a place shuts is still there at the next visit") {
  PlayRoom room;
  const Vector2 place = PlaceOf(room.Put("Acorn"));
  room.Put("BasketBalloon")->GetTransform()->SetPosition({0, PlayRoom::GroundY + 2, 0});
  room.Reopen();
  CHECK(IsNear(PlaceOf(room.Find("Acorn")), place));
}

TEST("a scoop that falls off its tower doesn't take the place on top of itself") {
  PlayRoom room;
  const Prop lower = room.Put("RoseScoop", {3, 0});
  const Prop upper = room.Put("MintScoop", {3, 0});
  REQUIRE(upper->GetParentProp() == lower);
  // The scoop starts to fall while it is still part of the tower, so its own top lies at the same
  // x as a possible place. The map as parent shows that neither that nor the lower scoop was
  // chosen.
  upper->GetGravityComponent()->FallToSurface();
  CHECK(upper->GetParentProp() == room.Map);
}

TEST("a scoop that is let go low over a tall tower is on top of it at once, up to the end of the picture") {
  PlayRoom room;
  const float end = 4.8f;
  Prop top = room.Put("RoseScoop", {3, 0}), next = room.Put("MintScoop", {3, 0});
  while (next->GetParentProp() == top && PlaceOf(next).y < end) {
    // Put runs before the exchange, so the new scoop drops while `next` is still the uppermost;
    // then both names move up by one.
    top = std::exchange(next, room.Put("MintScoop", {3, 0}));
  }
  // The loop can end by height or by refusal. A scoop on the map proves the refusal, and the next
  // check that it came only near the end, above 3.8.
  CHECK(next->GetParentProp() == room.Map);
  CHECK(PlaceOf(top).y > end - 1);
}

TEST("a container whose only fitting points are disabled refuses") {
  PlayRoom room;
  const Prop carton = PutCarton(room, "SnapContainer");
  // Right stays enabled but doesn't accept an acorn, so no point is left to offer.
  for (const char* point : {"Rim/Left", "Rim/Middle"}) PartOf<SnapPoint>(carton, point)->SetEnabled(false);
  const Prop acorn = room.Put("Acorn", {-4, 0});
  room.Drag(acorn, {0, 1});
  CHECK(IsNear(PlaceOf(acorn), {0, PlayRoom::GroundY}));
}

TEST("a random container uses all points that accept, wherever the prop is dropped") {
  PlayRoom room;
  PutCarton(room, "RandomSnapContainer");
  std::set<std::string> used;
  // Each acorn is despawned so that both points are free for the next. If both are picked equally
  // often, 20 drops miss one of them about once in 500,000 runs (2 * 0.5^20).
  for (int i = 0; i < 20; ++i) {
    const Prop acorn = room.Put("Acorn", {-0.6f, 1});
    used.insert(SurfaceOf(acorn));
    room.GetLifeTime()->Despawn(acorn);
  }
  CHECK(used == std::set<std::string>{"Left", "Middle"});
}

TEST("a line takes a prop at its nearest point") {
  PlayRoom room;
  const Prop pole = room.Spawn(R"({ "name": "Pole", "components": [
    { "add": true, "is": "SnapLine", "lineLength": 4, "lineRotation": 90 }] })");
  // Turned by 90 degrees, the line of length 4 runs from y = -2 to 2. A height of 5 is therefore
  // cut to 2, while -1 lies on the line and stays.
  CHECK(IsNear(PartOf<SnapLine>(pole)->GetFallPosition({3, 5, 1}), {0, 2}));
  CHECK(IsNear(PartOf<SnapLine>(pole)->GetFallPosition({-3, -1, 0}), {0, -1}));
}

TEST("a surface that locks its children keeps them upright on itself, by their attach points") {
  PlayRoom room;
  const Prop wheel = room.Put(R"({ "name": "Wheel", "from": "test/prop", "children": [
    { "add": true, "name": "Seat", "at": [2, 0], "components": [{ "is": "SnapPoint", "lockChildRotation": true }] }] })");
  const Prop lantern = room.Spawn(R"({ "name": "Lampion", "scale": 2, "from": "test/prop", "components": [
    { "is": "PropComponent", "defaultSurfaceAttachPoint": "#Handle" }], "children": [
    { "add": true, "name": "Handle", "at": [0, 0.5], "components": [{ "is": "SurfaceAttachPointComponent" }] }] })");
  PartOf<SnapPoint>(wheel, "Seat")->ForceAddChildWithoutFalling(lantern);

  wheel->GetTransform()->SetLocalEulerAngles({0, 0, 90});
  Step();
  // The turn brings the seat from 2 beside the wheel to 2 above it, at y = -1. The handle, 0.5 *
  // scale 2 = 1 above the lantern's origin, stays on the seat, so the origin hangs at -2.
  CHECK(IsNear(PlaceOf(lantern), {0, -2}));
  CHECK(IsNear(lantern->GetTransform()->TransformDirection({0, 1, 0}), {0, 1}));
}

TEST("a shut cupboard hides what is in it, keeps it over a visit, and takes nothing") {
  PlayRoom room;
  const Prop cupboard = room.Put(R"({ "name": "Locker", "from": "test/furniture", "components": [
    { "add": true, "is": "SurfaceDisablerComponent", "propParents": ["#Top"], "raycastTargets": ["#Top"],
      "defaultParentsEnabledState": false, "defaultRaycastTargetsEnabled": false }] })");
  CHECK(SurfaceOf(room.Put("Chestnut", {0, 1})) == "Ground");

  cupboard->GetTag<SurfaceDisablerComponent>()->SetPropParentsEnabled(true);
  cupboard->GetTag<SurfaceDisablerComponent>()->SetSurfaceCollidersEnabled(true);
  room.Put("Acorn", {0, 1});
  room.Reopen();
  CHECK(SurfaceOf(room.Find("Acorn")) == "Top");
  // Reopening brings back the default state, which is shut: the acorn keeps its place on Top but
  // is inactive with it.
  CHECK_FALSE(room.Find("Acorn")->GetOwner()->IsActiveInHierarchy());
}

}  // namespace Testing::SurfaceTest
