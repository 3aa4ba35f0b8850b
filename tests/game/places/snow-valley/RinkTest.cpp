#include "engine/queries/Collider.h"
#include "tests/game/Gameplay/characters/People.h"

namespace RinkTest {

using namespace Testing;

TEST("a character skates all over the ice until it is lifted, and a toy lies still") {
  PlayRoom room;
  const Ref<Collider> ice = PartOf<Collider>(room.Put("Rink", {0, -3.5f}), "Ice");
  const Prop toy = room.Put("Toy", {7, -3});
  const Prop amos = PutCharacter(room, "Amos", {-7, -3});
  room.Drag(toy, {2, -3.5f});
  room.Drag(amos, {-1, -2});

  float travelled = 0;
  for (int step = 0; step < 20; ++step) {
    const Vector2 before = PlaceOf(amos);
    Wait(0.25);
    travelled += distance(before, PlaceOf(amos));
    CHECK(IsNear(ice->ClosestPoint(PlaceOf(amos)), PlaceOf(amos)));
  }
  CHECK(travelled > 3);
  CHECK(IsInState(amos, "Skate"));
  CHECK(IsNear(PlaceOf(toy), {2, -3.5f}));

  ControllerOf(amos)->SetActionIndex(-1);
  Step();
  CHECK(ControllerOf(amos)->GetActionIndex() == 40);
  room.Drag(amos, {-6, -2});
  CHECK(amos->GetParentProp() == room.Map);
  CHECK(ControllerOf(amos)->GetActionIndex() == -1);
}

TEST("a tube swings from side to side while somebody sits in it, and is parked when he gets off") {
  PlayRoom room;
  room.Put("Rink", {0, -3.5f});
  const Prop tube = room.Put("SnowTube", {7, -3});
  room.Drag(tube, {1, -3.5f});
  CHECK(IsNear(PlaceOf(tube), {1, -3.5f}));

  const Prop amos = PutCharacter(room, "Amos", {1, 0});
  REQUIRE(amos->GetParentProp() == tube);
  float left = 0;
  float right = 0;
  float lean = 0;
  for (int frame = 0; frame < 600; ++frame, Step()) {
    left = std::min(left, PlaceOf(tube).x);
    right = std::max(right, PlaceOf(tube).x);
    if (PlaceOf(tube).x == right) lean = tube->GetTransform()->GetEulerAngles().z;
  }
  CHECK(left == doctest::Approx(-2.75).epsilon(0.02));
  CHECK(right == doctest::Approx(2.75).epsilon(0.02));
  CHECK(lean == doctest::Approx(12.4).epsilon(0.05));

  room.Drag(amos, {-7, -2});
  CHECK(IsNear(PlaceOf(tube), {0, -4.2f + 1.55f / 5}));
  CHECK(tube->GetTransform()->GetEulerAngles().z == 0);
}

}  // namespace RinkTest
