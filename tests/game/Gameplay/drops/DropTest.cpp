/*
 * Checks where props land when they are let go, and which events and states a hover causes before
 * that. The landing tests hang boards of known height and depth in a PlayRoom, drop a prop and ask
 * for its new parent, place or drawing order. The hover tests carry a prop over a Frog, whose
 * mouth opens and shuts with the hover, and compare its state, its count or a log of events with
 * what is due. Each test has a room of its own, and steps or waits between an action and its check
 * where the result takes time.
 */
#include "game/Gameplay/drops/PotentialDropTags.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::DropTest {

/// A board of the given size whose upper edge is at that height, with further fields of its target.
Prop Hang(PlayRoom& room, const std::string& name, float top, float depth, const std::string& fields = "") {
  // The box is shifted down by half its depth, which puts its upper edge at the board's own
  // height: with top 2 and depth 0.5 it reaches from 2 down to 1.5. The fields are pasted right
  // behind the type of the target, so they must begin with a comma.
  const Prop board =
      room.Spawn(R"({ "name": ")" + name + R"(", "from": "test/prop", "children": [{ "add": true, "name": "Top",
    "from": "test/surface", "components": [{ "is": "RaycastTarget")" +
                 fields + R"( },
      { "is": "BoxCollider", "offset": [0, )" +
                 std::to_string(-depth / 2) + R"(], "size": [2, )" + std::to_string(depth) + "] }] }] }");
  room.Session->GetGroundSurface()->ForceAddChild(board, {0, top, 0}, false);
  Step();
  return board;
}

constexpr const char* Refusing = R"(, "condition": { "is": "AlwaysFalseCondition" })";

// Props are dropped at x 0, the middle of the boards. The name is "Room" when no board takes the
// acorn.
std::string WhereLands(PlayRoom& room, float y) { return room.Put("Acorn", {0, y})->GetParentPropName(); }

TEST("a surface that refuses passes a prop on to the next") {
  // The acorn starts at 3, above both boards. Upper is met first at 2, and only if it doesn't take
  // the acorn can Lower at 0 be the answer.
  const std::pair<const char*, const char*> rows[] = {
      {"", "Upper"},
      {Refusing, "Lower"},
      {R"(, "raycastTargetType": "Hanger")", "Lower"},
      {R"(, "raycastTargetType": "Default, CharacterHands")", "Upper"},
      {R"(, "canBeHitFromAbove": false)", "Lower"},
  };
  PlayRoom room;
  Hang(room, "Lower", 0, 0.2f);
  for (const auto& [fields, expected] : rows) {
    CAPTURE(fields);
    const Prop upper = Hang(room, "Upper", 2, 0.5f, fields);
    CHECK(WhereLands(room, 3) == expected);
    // Without this the next row would hang a second Upper in the same place, and the old one could
    // take the acorn.
    room.GetLifeTime()->Despawn(upper);
  }
  // Pocket reaches from 2 to 1.5, so an acorn let go at 1.8 is already inside it. It doesn't come
  // from above, and the ban doesn't touch it.
  Hang(room, "Pocket", 2, 0.5f, R"(, "canBeHitFromAbove": false)");
  CHECK(WhereLands(room, 1.8f) == "Pocket");
}

TEST("of two surfaces under a prop the front one takes it; when that refuses, it hides the other") {
  PlayRoom room;
  // This board reaches from 1.5 to 0.5 and the ones below from 1.4 to -0.6, so a prop let go at 1
  // is inside both. The board that hangs lower is the front one.
  Hang(room, "Behind", 1.5f, 1);
  SUBCASE("it takes it") {
    Hang(room, "Before", 1.4f, 2);
    CHECK(WhereLands(room, 1) == "Before");
  }
  SUBCASE("it hides the other") {
    Hang(room, "Before", 1.4f, 2, Refusing);
    // Unlike Upper and Lower in the test before, these boards overlap: the refusal of the front
    // one doesn't pass the acorn on to the other, and it ends on the ground.
    CHECK(WhereLands(room, 1) == "Room");
  }
  SUBCASE("unless content says that it doesn't") {
    Hang(room, "Before", 1.4f, 2,
         Refusing + std::string(R"(, "addToFallDownAreasCondition": { "is": "AlwaysFalseCondition" })"));
    CHECK(WhereLands(room, 1) == "Behind");
  }
  SUBCASE("or unless the source sees through that kind of prop") {
    Hang(room, "Before", 1.4f, 2, Refusing);
    // A nut is no character, so the condition holds with "false" and the nut sees through the
    // front board to the one behind. With "true" it fails, and the front board hides the other as
    // before.
    for (const auto& [kind, expected] : {std::pair("false", "Behind"), std::pair("true", "Room")}) {
      const Prop nut = room.Put(R"({ "name": "Nut", "from": "test/prop", "components": [{ "is": "RaycastSource",
        "seesThrough": { "is": "IsCharacterCondition", "shouldBeCharacter": )" +
                                    std::string(kind) + " } }] }",
                                {0, 1});
      CHECK(nut->GetParentPropName() == expected);
    }
  }
}

TEST("a prop rests by the attach point that finds the nearest surface, and never on what it bears") {
  PlayRoom room;
  Hang(room, "Rail", 2, 0.2f);
  // The handle is 1.5 above the basket's origin and has a ray of its own. The tray that is put
  // inside brings a surface not far below the handle, which would be a tempting place to land if a
  // prop could rest on what it bears.
  const Prop basket = room.Put(R"({ "name": "Pannier", "children": [
    { "add": true, "name": "Inside", "from": "test/surface", "at": [0, 0.2] },
    { "add": true, "name": "Handle", "at": [0, 1.5], "components": [{ "is": "SurfaceAttachPointComponent" },
      { "is": "RaycastSource", "raycastDistance": 0.8 }] }] })",
                               {4, 0});
  const Prop tray =
      room.Put(R"({ "name": "Tray", "from": "test/prop", "components": [{ "is": "BoxCollider", "enabled": false }],
    "children": [{ "add": true, "name": "Top", "from": "test/surface", "at": [0, 1.2] }] })",
               {4, 0});
  REQUIRE(tray->GetParentProp() == basket);

  // Let go at 0.5, the basket has its handle at 0.5 + 1.5 = 2, just the upper edge of the rail, so
  // it should hang there without moving.
  room.Drag(basket, {0, 0.5f});
  // The checks look the basket up again by name, because they are about the restored one: parent,
  // attach point and place must all survive.
  room.Reopen();
  CHECK(room.Find("Pannier")->GetParentPropName() == "Rail");
  CHECK(room.Find("Pannier")->GetCurrentAttachPoint().As<PropTag>()->GetName() == "Handle");
  CHECK(IsNear(PlaceOf(room.Find("Pannier")), {0, 0.5f}));
}

TEST("what is let go below the ground rises to it without a bounce; what is weightless stays") {
  PlayRoom room;
  const Prop acorn = room.Put("Acorn");
  const int finger = room.Carry(acorn, {2, -4.3f});
  SUBCASE("it rises") {
    room.Lift(finger);
    // The height is checked before each of the 30 steps, so a single frame above -4 fails; a look
    // at the end alone would miss a bounce.
    for (int i = 0; i < 30; ++i, Step()) CHECK(PlaceOf(acorn).y <= -4);
    CHECK(IsNear(PlaceOf(acorn), {2, -4}));
  }
  SUBCASE("it is weightless") {
    // The acorn is taken well above the ground first, where any fall would show.
    room.CarryOn(finger, acorn, {2, 2});
    acorn->GetGravityComponent()->SetIsZeroGravityEnabled(true);
    room.Lift(finger);
    room.Settle();
    CHECK(IsNear(PlaceOf(acorn), {2, 2}));
  }
}

TEST("what falls again is drawn where it lands") {
  PlayRoom room;
  const Prop acorn = room.Put("Acorn", {0, -3.2f});
  const Prop before = room.Put("Acorn", {2, -3.4f});
  // The higher base sorting order is in front. Among props on the ground that is the one that lies
  // lower in the picture: -3.4 comes before -3.2.
  const auto isBefore = [](Prop first, Prop second) {
    return first->GetOrderableComponent()->GetBaseSortingOrder() >
           second->GetOrderableComponent()->GetBaseSortingOrder();
  };
  REQUIRE(isBefore(before, acorn));
  // At -3.6 the acorn is now lower than the other at -3.4, so the second fall has to renew its
  // order and not keep the one from the first landing.
  acorn->GetTransform()->SetPosition({0, -3.6f, 0});
  acorn->GetGravityComponent()->FallToSurface();
  room.Settle();
  CHECK(isBefore(acorn, before));
}

TEST("a toy can be caught in its fall") {
  PlayRoom room;
  // The weak pull keeps the feather in the air long enough to be caught.
  const Prop feather = room.Put(R"({ "name": "Down", "components": [
    { "is": "GravityComponent", "enableGravityOverride": true, "gravityOverrideValue": -1 }] })");
  room.Drag(feather, {0, 3});
  // It has come down 0.53 from 3, which takes about a second from rest at a pull of 1. The epsilon
  // is relative: doctest allows about 0.02 * (1 + 2.47), or 0.07.
  CHECK(PlaceOf(feather).y == doctest::Approx(2.47).epsilon(0.02));
  room.Carry(feather, {1, 1});
  CHECK_FALSE(feather->IsFallingDown());
}

/// Its mouth is open while something hovers over it, and for half a second more; it counts the long hovers.
struct Frog {
  Frog(PlayRoom& room, float x) {
    // Shut is the first state and so the one to begin with. The mouth is a child, one unit up, and
    // its transformer drives the state machine of the frog above it.
    Self = room.Put(R"({ "name": "Frog", "from": "test/prop", "components": [
      { "add": true, "is": "StateMachineComponent", "allStates": [{ "state": "#Shut" }, { "state": "#Open" }] }], "children": [
      { "add": true, "name": "Shut", "components": [{ "is": "PropState" }] },
      { "add": true, "name": "Open", "components": [{ "is": "PropState" }] },
      { "add": true, "name": "Mouth", "from": "test/target", "at": [0, 1], "components": [
        { "add": true, "is": "PotentialDropStayEvent" },
        { "add": true, "is": "PotentialDropTransformer", "stateMachineComponent": "#/", "potentialDropEndedDelay": 0.5,
          "potentialDropStartedStates": ["#Open"], "potentialDropEndedStates": ["#Shut"] }] }] })",
                    {x, 0});
    // The handler holds this, so a Frog must not be copied or moved once it is made.
    Self->GetTag<PotentialDropStayEvent>()->OnTrigger.Add([this] { ++LongHovers; }).Keep();
  }

  std::string GetState() const { return Self->GetTag<StateMachineComponent>()->GetCurrentStateName(); }

  Prop Self;
  int LongHovers = 0;
};

TEST("a hover begins and ends once, the old before the new, and before the prop falls") {
  PlayRoom room;
  const Frog left(room, -3), right(room, 3);
  const Prop fly = room.Put("Gnat");
  std::string heard;
  const auto note = [&](const char* what) {
    // The word is captured by value because the parameter is gone when the event comes; the frogs
    // and the log outlive the handler and are taken by reference.
    return [&, what](Prop, Prop frog, Vector3) { heard += (frog == left.Self ? "left" : "right") + std::string(what); };
  };
  // The connections are held in an array so that the handlers stay subscribed until the test ends.
  const Connection connections[] = {
      room.GetBus()->OnPotentialDropStarted.Add(note("+ ")), room.GetBus()->OnPotentialDropEnded.Add(note("- ")),
      room.Session->GetGroundSurface()->OnChildAdded.Add([&](Prop) { heard += "falls"; })};

  const int finger = room.Carry(fly, {-3, 1});
  room.CarryOn(finger, fly, {3, 1});
  SUBCASE("it is let go") {
    room.Lift(finger);
    CHECK(heard == "left+ left- right+ right- falls");
  }
  SUBCASE("it vanishes") {
    // The hover must end here too, but nothing is added to the ground, so the log has no fall.
    room.GetLifeTime()->Despawn(fly);
    CHECK(heard == "left+ left- right+ right- ");
  }
}

TEST("a can hears the end of its hover also when the plant that it watered has given way to the next") {
  PlayRoom room;
  const Frog frog(room, 3);
  const Prop can =
      room.Put(R"({ "name": "Can", "components": [{ "add": true, "is": "PotentialDropActionComponent" }] })");
  bool isPouring = false;
  const auto action = can->GetTag<PotentialDropActionComponent>();
  action->OnPotentialDropStarted.Add([&](const auto&...) { isPouring = true; }).Keep();
  action->OnPotentialDropEnded.Add([&](const auto&...) { isPouring = false; }).Keep();

  room.Carry(can, {3, 1});
  REQUIRE(isPouring);
  // The can is still held in the same place; only its target goes. The end of the hover must
  // therefore come from the loss of the target, not from a finger that moves or lifts.
  room.GetLifeTime()->Despawn(frog.Self);
  Wait(0.1);
  CHECK(!isPouring);
}

TEST("a hover that lasts fires once, and a short break neither counts as one nor ends the state") {
  PlayRoom room;
  const Frog frog(room, 3);
  const Prop fly = room.Put("Gnat");
  const int finger = room.Carry(fly, {3, 1});
  Wait(0.7);
  // The break is shorter than the frog's delay of 0.5, so the mouth is still open on the way out
  // and after the return.
  room.CarryOn(finger, fly, {0, 1});
  CHECK(frog.GetState() == "Open");
  room.CarryOn(finger, fly, {3, 1});
  Wait(0.7);
  CHECK(frog.GetState() == "Open");
  CHECK(frog.LongHovers == 0);

  // Two hovers of 0.7 with a break between them made no long one; this one goes on without a
  // break, and fires once however long it lasts.
  Wait(2);
  CHECK(frog.LongHovers == 1);
  room.Lift(finger);
  // This outlasts the delay of 0.5 after which the mouth shuts.
  Wait(0.6);
  CHECK(frog.GetState() == "Shut");
}

TEST("a spout hovers by its own ray, and may look upwards") {
  PlayRoom room;
  const Frog frog(room, 3);
  const Prop can =
      room.Put(R"({ "name": "Sprayer", "children": [{ "add": true, "name": "Spout", "at": [2, 0], "components": [
    { "is": "RaycastSource", "raycastDirection": "Up" }, { "is": "PotentialDropActivatorComponent" }] }] })");
  // The spout sits 2 to the right of the can, so it is at 2.5 and near the frog while the can
  // itself is far off. From this height a ray that goes up misses the mouth.
  const int finger = room.Carry(can, {0.5f, 1});
  Wait(1);
  CHECK(frog.GetState() == "Shut");
  // Now the spout is below the mouth, and the same upward ray meets it.
  room.CarryOn(finger, can, {0.5f, -3.5f});
  CHECK(frog.GetState() == "Open");
}

}  // namespace Testing::DropTest
