#include "game/Gameplay/relays/ConditionalActions.h"
#include "game/Gameplay/relays/DelayedActionComponent.h"
#include "tests/support/Diary.h"

namespace Testing::RelaysTest {

const std::string ForApples =
    R"("condition": { "is": "IsPropCondition", "checkOtherProp": true, "propCatalogEntry": "catalogs/props/apple" })";
constexpr const char* Hovered = R"({ "name": "Back", "from": "test/target", "at": [0, 1] })";

TEST("relays pass a call on for the right prop only") {
  PlayRoom room;
  const Prop scales = room.Put(NotedProp{
      "Scales",
      R"(
    { "is": "ConditionalPropActionComponent", "action": { "call": "Note" }, )" +
          ForApples + R"( },
    { "is": "ConditionalPropActionWithElseComponent", "actionIfConditionMet": { "call": "Note", "with": "yum" },
      "actionIfConditionNotMet": { "call": "Note", "with": "yuck" }, )" +
          ForApples + R"( },
    { "is": "ConditionalTransformerComponent", "stateMachine": "#", "targetState": "#Full", )" +
          ForApples + " }",
      "",
      {"Empty", "Half", "Full"}}.ToJson());
  for (const char* food : {"Acorn", "Apple", "Apple"}) {
    const Prop other = room.Put(food);
    PartOf<ConditionalPropActionComponent>(scales)->Invoke(other);
    PartOf<ConditionalPropActionWithElseComponent>(scales)->Invoke(other);
    PartOf<ConditionalTransformerComponent>(scales)->Invoke(other);
  }
  CHECK(Diary::Take(scales) == "Empty yuck Apple yum Full Apple yum");
}

TEST("what runs once doesn't run again at the next visit") {
  PlayRoom room;
  const Prop cracker = room.Put(
      NotedProp{"Cracker", R"({ "is": "RunOncePropActionComponent", "runOnInit": true, "action": { "call": "Note" } })"}
          .ToJson());
  PartOf<RunOncePropActionComponent>(cracker)->Invoke(cracker);
  CHECK(Diary::Take(cracker) == "Cracker");
  room.Reopen();
  CHECK(Diary::Take(room.Find("Cracker")) == "");
}

TEST("a delay counts from its last start, and forgets its prop when it is stopped") {
  PlayRoom room;
  const Prop toaster = room.Put(NotedProp{"Toaster", R"({ "is": "DelayedActionComponent", "delayDuration": 2,
    "action": { "call": "Note", "with": "ping" }, "actionWithData": { "call": "Note" } })"}
                                    .ToJson());
  const auto delay = PartOf<DelayedActionComponent>(toaster);
  const Prop slice = room.Put("Slice");

  delay->StartTicking(slice);
  Wait(1.5);
  delay->StartTicking();
  Wait(1.9);
  CHECK(Diary::Take(toaster) == "");
  Wait(3);
  CHECK(Diary::Take(toaster) == "ping Slice");

  delay->StartTicking(slice);
  delay->StopTicking();
  Wait(3);
  delay->StartTicking();
  Wait(3);
  CHECK(Diary::Take(toaster) == "ping");
}

TEST("scrubbing adds up over short pauses, acts once, and begins anew on another target") {
  PlayRoom room;
  room.Put(NotedProp{"Pig", "", Hovered}.ToJson(), {-3, 0});
  room.Put(NotedProp{"Calf", "", Hovered}.ToJson(), {3, 0});
  const Prop sponge = room.Put(NotedProp{"Scrubber", R"({ "is": "InteractionDurationComponent",
    "interactionDurationThreshold": 1, "action": { "call": "Note" } })"}
                                   .ToJson());
  const int finger = room.Carry(sponge, {0, 0});
  const auto hold = [&](float x, double seconds) {
    room.CarryOn(finger, sponge, {x, 0});
    Wait(seconds - 7.0 / 60);
    return Diary::Take(sponge);
  };

  CHECK(hold(3, 0.8) == "");
  CHECK(hold(-3, 0.6) == "");
  CHECK(hold(0, 2) == "");
  CHECK(hold(-3, 0.5) == "");
  CHECK(hold(-3, 0.2) == "Pig");
  CHECK(hold(-3, 3) == "");
  hold(0, 0.2);
  CHECK(hold(-3, 1.1) == "Pig");
}

TEST("each carried prop has its own clock of timed calls, which stops when it leaves") {
  PlayRoom room;
  const Prop fire =
      room.Put(NotedProp{"Fire", "", R"({ "name": "Flame", "from": "test/target", "at": [0, 1], "components": [
    { "add": true, "is": "TimedPotentialDropHandler", "timedEvents": [
      { "Time": 2, "Event": { "target": "#/", "call": "Note", "with": "burnt" } },
      { "Time": 1, "Event": { "target": "#/", "call": "Note", "with": "brown" } }] }] })"}
                   .ToJson());
  const Prop first = room.Put("Acorn", {-4, 0});
  const Prop second = room.Put("Chestnut", {4, 0});

  const int finger = room.Carry(first, {-0.6, 0});
  room.Carry(second, {0.6, 0});
  Wait(0.6);
  CHECK(Diary::Take(fire) == "brown");
  room.CarryOn(finger, first, {-4, 0});
  Wait(3);
  CHECK(Diary::Take(fire) == "brown burnt");
}

}  // namespace Testing::RelaysTest
