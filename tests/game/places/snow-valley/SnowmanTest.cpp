/*
 * Drops, drags and taps snowballs in a simulated room and reads from the scene what became of
 * them. Stack sends each ball to the same place, so the order of its calls decides which one lies
 * lower, and DressOf turns the scale and the active parts of the picture into one word. A dressed
 * snowman is expected from the third ball on, and breaking it has to give the balls back to the
 * map as free ones.
 */
#include "game/Gameplay/props/DespawnTags.h"
#include "game/places/snow-valley/SnowmanPropComponent.h"
#include "tests/support/PlayRoom.h"

namespace SnowmanTest {

using namespace Testing;

/// Drops a new one from above on what stands at x = 0.
Prop Stack(PlayRoom& room) {
  const Prop ball = room.Put("Snowball", {6, -3});
  room.Drag(ball, {0, 2.5f});
  return ball;
}

std::string DressOf(Prop ball) {
  const Ref<Transform> dress = PartOf<Transform>(ball, "Picture/Dress");
  // An undressed ball is told by the size of its dress alone, so this comes before the parts are
  // asked; Foot below is what remains when neither Head nor Body is active.
  if (dress->GetLocalScale().x < 0.01f) return "none";
  for (const char* part : {"Head", "Body"}) {
    if (dress->Find(part)->GetOwner()->IsActiveInHierarchy()) return part;
  }
  return "Foot";
}

TEST("the third snowball makes a snowman, which moves as one and is knocked over by taps on any part") {
  PlayRoom room;
  const Prop foot = Stack(room);
  const Prop second = Stack(room);
  CHECK(DressOf(foot) + DressOf(second) == "nonenone");
  const Prop third = Stack(room);
  CHECK(DressOf(foot) + DressOf(second) + DressOf(third) == "FootBodyHead");
  const Prop fourth = Stack(room);
  CHECK(DressOf(third) + DressOf(fourth) == "BodyHead");

  const int finger = room.Press(fourth);
  room.Move(finger, {3, 2});
  Wait(0.2);
  // The finger has not lifted yet: the top ball was pulled sideways and still belongs to the one
  // below it.
  CHECK(fourth->GetParentProp() == third);
  room.CarryOn(finger, foot, {0, -2});
  room.Lift(finger);
  room.Settle();

  for (Prop part : {third, second, foot}) room.Tap(part);
  room.Settle();
  // Each ball lands one unit further out than the one below it, on the other side: 0, -1, 2, -3.
  for (const auto& [ball, x] : {std::pair(foot, 0), {second, -1}, {third, 2}, {fourth, -3}}) {
    CAPTURE(x);
    CHECK(IsNear(PlaceOf(ball), {x, PlayRoom::GroundY}));
    CHECK(ball->GetParentProp() == room.Map);
    CHECK(ball->GetTransform()->GetWorldScale().y == doctest::Approx(1));
    CHECK(ball->GetMovableComponent()->IsEnabled());
    CHECK(DressOf(ball) == "none");
    room.Tap(ball);
    Wait(0.1);
    CHECK(PartOf<Transform>(ball, "Picture")->GetLocalPosition().x > 0.02f);
  }
}

TEST("a snowball that has to go bursts, and leaves no part of its snowman dressed or stuck") {
  for (const int oldest : {0, 1, 2}) {
    SUBCASE(std::to_string(oldest).c_str()) {
      PlayRoom room;
      const Prop parts[] = {Stack(room), Stack(room), Stack(room)};
      REQUIRE(DressOf(parts[2]) == "Head");
      parts[oldest]->GetTag<DespawnSignalHandler>()->StartDespawn();
      Wait(2);
      CHECK(room.Count("Snowball") == 2);
      for (const Prop& ball : parts) {
        // The ball that burst reads as null here; the count above has made sure that two are left.
        if (!ball) continue;
        CHECK(DressOf(ball) == "none");
        CHECK(ball->GetParentProp() == room.Map);
        CHECK(ball->GetMovableComponent()->IsEnabled());
      }
    }
  }
}

TEST("without a timeline the parts of a snowman are just switched") {
  PlayRoom room;
  room.Define(
      R"({ "name": "Lump", "components": [{ "add": true, "is": "SnowmanPropComponent", "snowmanParts": ["#Dress"] }],
    "children": [{ "add": true, "name": "Top", "from": "test/surface", "at": [0, 1] }, { "add": true, "name": "Dress" }] })");
  List<Prop> lumps;
  const auto isDressed = [&](int lump) { return PartOf<Transform>(lumps[lump], "Dress")->GetOwner()->IsActive(); };
  for (int i = 0; i < 3; ++i) {
    lumps.Add(room.Put("Lump", {0, 2.5f}));
    CHECK(isDressed(0) == (i == 2));
  }
  CHECK(isDressed(2));
  lumps[0]->GetTag<SnowmanPropComponent>()->BreakSnowman(false);
  CHECK_FALSE(isDressed(0));
  CHECK_FALSE(isDressed(2));
}

TEST("a ball that was taken off doesn't count") {
  PlayRoom room;
  const Prop foot = Stack(room);
  // The second ball leaves the stack again, so the third drop makes a stack of two.
  room.Drag(Stack(room), {-5, -2});
  Stack(room);
  CHECK(DressOf(foot) == "none");
}

TEST("snowballs are never saved, and take nothing that would be lost with them") {
  PlayRoom room;
  Stack(room);
  // The teddy is let go above the snowball, so it could have become part of what is not saved.
  room.Drag(room.Put("Teddy", {-5, -3}), {0, 1});
  room.Reopen();
  CHECK(room.Count("Snowball") == 0);
  CHECK(room.Count("Teddy") == 1);
}

}  // namespace SnowmanTest
