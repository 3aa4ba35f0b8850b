/*
 * Tests the garage's car: its wheels, its care, its exhaust, and how it lets things lie in front
 * of it. Wheels and tools are dragged or held over the car, and the outcome is read from its hubs
 * and from its small state machines, one for each aspect such as foam or water. Positions are
 * given relative to the car's own place. In these tests a smaller y means nearer to the viewer, so
 * whatever must not vanish behind the car has to end up lower than it.
 */
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/places/garage/CarPropComponent.h"
#include "game/places/garage/CarWheelComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::Car {

// Measured from the car's place; a wheel that is let go here goes onto the front hub.
constexpr Vector2 FrontHub(2.06f, 0.7f);

/// The state of one of the car's machines.
std::string MachineOf(Prop car, std::string_view machine) {
  return PartOf<StateMachineComponent>(car, machine)->GetCurrentStateName();
}

/// From rear to front.
std::string WheelsOf(Prop car) {
  // Adds each wheel's id and a space, so the expected texts end with one. An empty hub or a
  // doubled wheel would change the text as well.
  std::string wheels;
  for (std::string_view hub : {"RearWheel/Hub", "FrontWheel/Hub"}) {
    for (Prop wheel : PartOf<PropParent>(car, hub)->GetChildren()) wheels += wheel->GetId().ToString() + " ";
  }
  return wheels;
}

TEST("a car keeps the two wheels that a child has chosen, however often it is left") {
  PlayRoom room;
  Prop car = room.Put("FamilyCar", {0, -3.5f});
  CHECK(WheelsOf(car) == "PlainWheel PlainWheel ");

  // A new wheel pushes the old one off, which lies on the floor and can be taken again.
  room.Drag(room.Put("StarWheel", {6, -3.5f}), PlaceOf(car) + FrontHub);
  CHECK(WheelsOf(car) == "PlainWheel StarWheel ");
  for (Prop wheel : room.FindAll("PlainWheel")) {
    // The plain wheel on the rear hub is still in use; the one that was pushed off is meant here.
    if (wheel->GetParentProp() == car) continue;
    CHECK(StateOf(wheel) == "Lying");
    CHECK(wheel->GetSpawnSource() == PropSpawnSource::PropSpawner);  // each car brings new ones
    room.Drag(wheel, {-6, -3.5f});
  }

  const Prop star = room.Find("StarWheel");
  // Lets the air out of the front wheel, so the car tips forward. The second call further down
  // pumps it up again.
  star->GetTag<CarWheelComponent>()->ToggleInflation();
  CHECK(MachineOf(car, "Lean") == "Forward");
  for (int visit = 0; visit < 5; ++visit) room.Reopen();
  car = room.Find("FamilyCar");
  CHECK(WheelsOf(car) == "PlainWheel StarWheel ");
  // One plain wheel is on the car and one is off it. Had each visit brought a new one, there would
  // be seven by now.
  CHECK(room.Count("PlainWheel") == 2);
  CHECK(MachineOf(car, "Lean") == "Forward");

  room.Find("StarWheel")->GetTag<CarWheelComponent>()->ToggleInflation();
  CHECK(MachineOf(car, "Lean") == "Level");
}

TEST("a car that leaves drives on its own wheels, and the others stay on the floor before it") {
  PlayRoom room;
  const Prop car = room.Put("FamilyCar", {0, -3.5f});
  room.Drag(room.Put("StarWheel", {6, -3.5f}), PlaceOf(car) + FrontHub);
  car->GetTag<CarPropComponent>()->DisableInteractionsAndUnparentChildren();
  // Checked before anything settles: the car has its own wheels back at once and can drive off
  // with them.
  CHECK(WheelsOf(car) == "PlainWheel PlainWheel ");
  room.Settle();
  const Prop star = room.Find("StarWheel");
  CHECK(star->GetParentProp() == room.Map);
  // The chosen wheel no longer counts as one of the car's, so it belongs to the room and can be
  // dragged like anything else.
  CHECK(star->GetSpawnSource() == PropSpawnSource::None);
  CHECK(PlaceOf(star).y < PlaceOf(car).y);
  room.Drag(star, {6, -3.5f});
  CHECK(PlaceOf(star).x == doctest::Approx(6).epsilon(0.1));
}

TEST("what is let go over a car's bonnet doesn't vanish behind the car") {
  PlayRoom room;
  const Prop car = room.Put("FamilyCar", {0, -3.5f});
  const Prop cloth = room.Put("CarCloth", {7, -2});
  // One point over each end of the car, both 1.2 above its place, from where a plain drop could
  // land behind it.
  for (float x : {2.6f, -2.4f}) {
    room.Drag(cloth, PlaceOf(car) + Vector2(x, 1.2f));
    CHECK(PlaceOf(cloth).y < PlaceOf(car).y);
  }
  room.Drag(cloth, {6, -2});
  // Away from the car the cloth may lie further back, so it is brought forward near the car alone.
  CHECK(PlaceOf(cloth).y > PlaceOf(car).y);
}

TEST("what a car is cared for with needs an unbroken moment over it") {
  PlayRoom room;
  const Prop car = room.Put("FamilyCar", {0, -3.5f});
  const Vector2 over = PlaceOf(car) + Vector2(0, 1.5f);
  const Vector2 aside(7, -2);
  CHECK(MachineOf(car, "Mudguard") == "Dirty");

  // Two half seconds with a break make a full second over the car, and yet there is no foam. With
  // 0.4 more the second stretch is 0.9 long and suffices, so the time is not added up across a
  // break.
  const int shampoo = room.Carry(room.Put("CarShampoo", aside), over);
  Wait(0.5);
  room.Move(shampoo, aside);
  Wait(0.2);
  room.Move(shampoo, over);
  Wait(0.5);
  CHECK(MachineOf(car, "Foam") == "Off");
  Wait(0.4);
  CHECK(MachineOf(car, "Foam") == "On");
  CHECK(MachineOf(car, "Mudguard") == "Clean");
  room.Move(shampoo, aside);
  room.Lift(shampoo);

  // The hose rinses, and wets only then.
  const int hose = room.Carry(room.Put("WaterGun", aside), over);
  Wait(0.6);
  CHECK(MachineOf(car, "Foam") == "Off");
  CHECK(MachineOf(car, "Water") == "Off");
  Wait(0.6);
  CHECK(MachineOf(car, "Water") == "On");
  room.Move(hose, aside);
  room.Lift(hose);

  // Polishing dries the car as well as making it sparkle, and the sparkle wears off by itself
  // within 15 seconds.
  const int polish = room.Carry(room.Put("CarPolish", aside), over);
  Wait(0.9);
  CHECK(MachineOf(car, "Water") == "Off");
  CHECK(MachineOf(car, "Sparkle") == "On");
  room.Move(polish, aside);
  room.Lift(polish);
  Wait(15);
  CHECK(MachineOf(car, "Sparkle") == "Off");
}

TEST("a car's exhaust takes the colour of its oil, and of nothing else") {
  PlayRoom room;
  const Prop car = room.Put("FamilyCar", {0, -3.5f});
  const Ref<ParticleSystem> exhaust = car->GetTag<CarPropComponent>()->GetDriveSmokeParticles();
  const Color grey = exhaust->GetStartColor();
  // Holds a new bottle above the front end for a second and a half, then takes it aside, so that
  // it can't go on pouring during the next check.
  const auto pour = [&](std::string_view bottle) {
    const int finger = room.Carry(room.Put(bottle, {7, -2}), PlaceOf(car) + Vector2(2.4f, 2.6f));
    Wait(1.5);
    room.Move(finger, {7, -2});
    room.Lift(finger);
  };
  // Milk goes first, while the exhaust still has its first colour, so any change would have to
  // come from the milk.
  pour("MilkJug");
  CHECK(exhaust->GetStartColor() == grey);
  pour("VioletOil");
  CHECK(exhaust->GetStartColor() == Color::FromBytes(0xA9, 0x8C, 0xE8));
}

}  // namespace Testing::Car
