#include "game/Gameplay/rendering/OrderableComponent.h"
#include "tests/support/PlayRoom.h"

namespace RidesTest {

using namespace Testing;

/// From (-2, 1) down to (2, -2).
Prop PutSlide(PlayRoom& room) {
  return room.Put(R"({ "name": "Slide", "from": "test/furniture", "children": [{ "name": "Top", "remove": true },
    { "add": true, "name": "Chute", "from": "kinds/parts/slide", "at": [-2, 4], "length": 5, "lean": -36.8699,
      "acceleration": 4 }] })",
                  {0, PlayRoom::GroundY});
}

void DropOnRide(PlayRoom& room, Prop rider, Vector2 place) {
  room.Lift(room.Carry(rider, place));
  for (int frame = 0; frame < 100 && rider->IsFallingDown(); ++frame) Step();
}

TEST("what is dropped on a slide ends at its foot, in front of those that follow, who stop above") {
  PlayRoom room;
  const Prop slide = PutSlide(room);
  const Prop first = room.Put("First", {-6, -3});
  const Prop second = room.Put("Second", {6, -3});

  DropOnRide(room, first, {0, 0.5f});
  DropOnRide(room, second, {-1.8f, 1.2f});
  Wait(0.5f);
  CHECK(PlaceOf(first).x > 0);
  CHECK(second->GetOrderableComponent()->GetBaseSortingOrder() < first->GetOrderableComponent()->GetBaseSortingOrder());

  Wait(2.5f);
  CHECK(first->GetParentProp() == slide);
  CHECK(IsNear(PlaceOf(first), {2, -2}));
  CHECK(IsNear(PlaceOf(second), {2 - 1.3f * 0.8f, -2 + 1.3f * 0.6f}));
  CHECK(second->GetOrderableComponent()->GetBaseSortingOrder() < first->GetOrderableComponent()->GetBaseSortingOrder());

  room.Drag(first, {6, -3});
  DropOnRide(room, first, {-1.8f, 1.2f});
  Wait(3);
  CHECK(IsNear(PlaceOf(first), {2, -2}));
  CHECK(second->GetOrderableComponent()->GetBaseSortingOrder() < first->GetOrderableComponent()->GetBaseSortingOrder());
}

TEST("a rider can be taken off a slide halfway, and one that is restored there stays") {
  PlayRoom room;
  PutSlide(room);
  const Prop rider = room.Put("Rider", {-6, -3});
  DropOnRide(room, rider, {-1.8f, 1.2f});
  Wait(1);
  const Vector2 halfway = PlaceOf(rider);
  REQUIRE(halfway.x > -1.8f);
  REQUIRE(halfway.x < 1);
  const std::string saved = room.Save();

  room.Drag(rider, {-6, -2});
  CHECK(IsNear(PlaceOf(rider), {-6, PlayRoom::GroundY}));

  room.Reopen(saved);
  Wait(0.5f);
  CHECK(IsNear(PlaceOf(room.Find("Rider")), halfway));
}

TEST("each landing on a rail gives two moves within its ends, and a finger ends them") {
  PlayRoom room;
  room.Put(R"({ "name": "Rail", "from": "test/furniture", "children": [{ "name": "Top", "remove": true },
    { "add": true, "name": "Bar", "from": "kinds/parts/glide-rail", "at": [0, 2], "width": 2.4, "length": 2,
      "range": 3, "speeds": [2, 2] }] })",
           {0, PlayRoom::GroundY});
  const Prop rider = room.Put("Rider", {-6, -3});

  for (int landing = 0; landing < 4; ++landing) {
    DropOnRide(room, rider, {0, 0});
    float travelled = 0;
    for (int step = 0; step < 25; ++step) {
      const float before = PlaceOf(rider).x;
      Wait(0.1f);
      travelled += std::abs(PlaceOf(rider).x - before);
      CHECK(std::abs(PlaceOf(rider).x) <= 1.001f);
    }
    CHECK(travelled > 0.05f);
    const Vector2 rest = PlaceOf(rider);
    Wait(0.3f);
    CHECK(IsNear(PlaceOf(rider), {rest.x, -1}));
  }

  DropOnRide(room, rider, {0, 0});
  Wait(0.1f);
  room.Drag(rider, {-6, -2});
  CHECK(IsNear(PlaceOf(rider), {-6, PlayRoom::GroundY}));

  // Nobody glides before another.
  DropOnRide(room, rider, {-1, 0});
  Wait(3);
  const Prop other = room.Put("Other", {6, -3});
  for (int landing = 0; landing < 4; ++landing) {
    DropOnRide(room, other, {1, 0});
    Wait(3);
    CHECK(PlaceOf(other).x - PlaceOf(rider).x > 0.9f);
  }
}

}  // namespace RidesTest
