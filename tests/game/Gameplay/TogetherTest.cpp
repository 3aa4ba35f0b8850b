/*
 * Brings props from different places together in one room and checks that they work on each other:
 * heat on food, food on food, a bin on what is dropped in it, and hands on long things. Props are
 * put, dragged by a finger and then looked for by name or by their parent.
 */
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::TogetherTest {

TEST("what one place brings does its work in another") {
  PlayRoom room;
  room.Put("Campfire", {-4, 0});
  const Prop patty = room.Put("Patty", {2, 0});
  room.Drag(patty, {-4, -2.4f});
  Wait(3);
  CHECK(StateOf(patty) == "Done");

  room.Put("Bread", {4, 0});
  room.Drag(room.Put("MoonCheese", {2, 0}), {4, -2});
  // No sandwich was put in the room, so finding one means that bread and cheese became it.
  CHECK(room.Find("Sandwich"));

  // Nothing comes out of this bin again.
  room.Put("ParkBin", {0, 0});
  room.Drag(room.Put("ReindeerDroppings", {7, 0}), {0, -0.8f});
  CHECK(!room.Find("ReindeerDroppings"));
  const Prop duck = room.Put("ParkDuck", {7, 0});
  room.Drag(duck, {0, -0.8f});
  CHECK(duck->GetParentProp() == room.Map);

  // Nor does it take a toy with the meal in whose box that lies.
  const Prop box = room.Put("MealBox", {5, 0});
  const Prop toy = room.Put("SpinningTop", {8, 0});
  room.Settle();
  room.Tap(box);
  room.Drag(toy, box->GetTransform()->GetPosition() + Vector3(0, 0.9f, 0));
  REQUIRE(toy->GetParentProp() == box);
  const int finger = room.Press(PlaceOf(box) + Vector2(0, 0.2f));  // the toy looks out above
  Wait(0.4f);
  room.CarryOn(finger, box, {0, -0.8f});
  room.Lift(finger);
  room.Settle();
  CHECK(!room.Find("MealBox"));
  // The bin has taken the box, but the toy that lay in it has to end up in the room.
  CHECK(toy->GetParentProp() == room.Map);
}

TEST("hands take long things by their handle") {
  for (const char* id : {"Broom", "Pitchfork", "SkiPole", "TrafficLight", "EasterEgg", "PlantTube", "LavaLamp"}) {
    SUBCASE(id) {
      PlayRoom room;
      const Prop amos = PutCharacter(room, "Amos", {3, PlayRoom::GroundY});
      const Prop thing = room.Put(id, {-5, 0});
      const int finger = room.Press(thing);
      room.Move(finger, {2, -2});
      // The finger ends on the hand itself, so what counts is where the thing is held by it.
      room.Move(finger, amos->GetTransform()->Find("RightHand")->GetPosition());
      Wait(0.3f);
      room.Lift(finger);
      room.Settle();
      CHECK(thing->GetParentProp() == amos);
    }
  }
}

}  // namespace Testing::TogetherTest
