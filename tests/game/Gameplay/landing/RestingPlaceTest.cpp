/*
 * Checks where things and people come to rest so that none is hidden by another. Props are
 * dropped, dragged or sent down by FallStraightDown in a PlayRoom; then their places are compared,
 * or a Sight made from the session tells whether one of them is lost behind the rest.
 */
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/rendering/PropSorter.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::RestingPlaceTest {

TEST("people whom the game lets fall come down beside one another, also all at once") {
  PlayRoom room;
  List<Prop> people;
  for (const char* name : {"Amos", "Hedda", "Runa"}) people.Add(PutCharacter(room, name, {-6, -3}));
  for (const Prop& person : people) {
    person->GetTransform()->SetPosition({0, 2, 0});
    // Nobody has settled when the next one starts, and all start from the same point, so each must
    // take account of those still falling.
    FallStraightDown(person, nullptr);
  }
  room.Settle();
  // The remainder closes the circle: 0 with 1, 1 with 2, 2 with 0, so each pair is compared.
  for (int i = 0; i < 3; ++i) CHECK(std::abs(PlaceOf(people[i]).x - PlaceOf(people[(i + 1) % 3]).x) > 0.3f);
}

TEST("who falls onto a sledge sits before whoever was there") {
  PlayRoom room;
  const Prop sledge = room.Put("Sledge", {0, -3});
  const Prop last = PutCharacter(room, "Amos", {-6, -3}), first = PutCharacter(room, "Hedda", {0, 0});
  // Amos is put elsewhere at first and moved over the sledge only when Hedda sits on it, which
  // makes him the later one.
  last->GetTransform()->SetPosition({0, 0, 0});
  FallStraightDown(last, nullptr);
  for (const Prop& rider : {first, last}) REQUIRE(rider->GetParentProp() == sledge);
  // A negative result sorts Hedda earlier, so Amos is drawn in front of her.
  CHECK(PropSorter::CompositeSort(first, last) < 0);
}

TEST("a thing that falls lies straight below, or beside what it would hide") {
  PlayRoom room;
  const Prop teddy = room.Put("Teddy"), ball = room.Put("Ball", {2, 0});
  // The three teddies are dropped at the same spot; if all fell straight down, they would cover
  // one another.
  const Prop twin = room.Put("Teddy"), third = room.Put("Teddy");
  CHECK(IsNear(PlaceOf(teddy), {0, PlayRoom::GroundY}));
  CHECK(IsNear(PlaceOf(ball), {2, PlayRoom::GroundY}));
  const Sight sight(room.Session);
  for (const Prop& thing : {teddy, ball, twin, third}) CHECK(!sight.IsLost(thing, 0.3f));
}

TEST("what is let go behind something that another finger holds comes down on the ground, not below the picture") {
  PlayRoom room;
  const Prop crate = room.Put(R"({ "name": "Crate", "components": [{ "is": "BoxCollider", "size": [6, 6] }] })");
  const Prop acorn = room.Put("Acorn", {6, 0});
  // The crate stays held, so its large box is in the way when the acorn is let go behind it.
  room.Carry(crate, {0, -4.7f});
  room.Drag(acorn, {0, -3.5f});
  CHECK(IsNear(PlaceOf(acorn), {0, -3.5f}));
}

TEST("whoever holds a baby comes down where the baby shows, too") {
  PlayRoom room;
  const Prop father = PutCharacter(room, "Amos", {0, -3.5f});
  const Prop mother = PutCharacter(room, "Hedda", {-5, -3});
  const Prop baby = PutCharacter(room, "Bibi", {5, -3});
  room.Drag(baby, PlaceOf(mother) + Vector2(0, 1.5f));
  REQUIRE(baby->GetParentProp() == mother);
  // The baby is held to one side of the mother, so the father may hide it at some offsets and not
  // at others; the steps go from his left to his right.
  for (const float aside : {-1.5f, -1.0f, -0.5f, 0.0f, 0.5f, 1.0f, 1.5f}) {
    CAPTURE(aside);
    room.Drag(mother, PlaceOf(father) + Vector2(aside, 0.3f));
    // Each round has moved people, so it looks with a new Sight.
    const Sight sight(room.Session);
    for (const Prop& person : {father, mother, baby}) CHECK(!sight.IsLost(person, 0.3f));
  }
}

}  // namespace Testing::RestingPlaceTest
