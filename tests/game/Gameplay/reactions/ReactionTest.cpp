#include "engine/core/Format.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/reactions/ReleaseActionComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/spawners/DraggableSpawnerComponent.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/support/Diary.h"

namespace Testing::ReactionTest {

std::string Note(const std::string& what) { return R"({ "call": "Note", "with": ")" + what + R"(" })"; }

/// A toy with a diary and these components, each the inside of a JSON object.
Prop PutToy(PlayRoom& room, const std::string& name, std::vector<std::string> components, Vector2 place = {},
            const std::string& children = "") {
  std::string json = R"({ "name": ")" + name + R"(", "components": [{ "add": true, "is": "Diary" })";
  for (const std::string& component : components) json += R"(, { "add": true, )" + component + " }";
  return room.Put(json + R"(], "children": [)" + children + "] }", place);
}

/// The diary's notes, each with a blank behind it.
std::string TakeHeard(Prop prop) {
  const std::string notes = Diary::Take(prop);
  return notes.empty() ? notes : notes + " ";
}

std::string States(std::vector<std::string> names) {
  std::string states;
  for (const std::string& name : names) {
    states += (states.empty() ? "" : ", ") + (R"({ "add": true, "name": ")" + name) +
              R"(", "components": [{ "is": "PropState" }] })";
  }
  return states;
}

const std::string Machine = R"("is": "StateMachineComponent", "id": "Lamp",
    "allStates": [{ "state": "#A" }, { "state": "#B" }, { "state": "#C", "defaultState": "#RestingC" }])";
const std::string MachineStates = States({"A", "B", "C", "RestingC"});

TEST("a tap needs a still finger, a press doesn't, and in the builder only those answer that say so") {
  PlayRoom room;
  const Prop toy =
      PutToy(room, "Bell",
             {R"("is": "PointerClickEventListener", "onClick": )" + Note("click"),
              R"("is": "PointerDownActionComponent", "onPointerDown": )" + Note("press"),
              R"("is": "TappableButtonComponent", "interactiveWhileInBuilderMode": true, "onTap": )" + Note("button"),
              R"("is": "TappableActionComponent", "onTap": )" + Note("tap")});
  room.Tap(toy);
  CHECK(TakeHeard(toy) == "tap button press click ");

  const int finger = room.Press(toy);
  room.Move(finger, PlaceOf(toy) + Vector2(0.3f, 0.4f));
  room.Lift(finger);
  room.Settle();
  CHECK(TakeHeard(toy) == "press click ");

  room.Session->SetBuilderModeActive(true);
  room.Tap(toy);
  CHECK(TakeHeard(toy) == "button click ");
  toy->GetTag<TappableButtonComponent>()->SetButtonEnabled(false);
  room.Tap(toy);
  CHECK(TakeHeard(toy) == "click ");
  CHECK(toy->GetComponentsInChildren<SpriteRenderer>()[0]->GetColor().R == 0.5f);
}

TEST("quick taps count until a pause, and shaking fires once a second") {
  PlayRoom room;
  const Prop toy =
      PutToy(room, "Rattle",
             {R"("is": "SpamTappableEventComponent", "resetOnTrigger": false, "onTrigger": )" + Note("spam"),
              R"("is": "ShakeActionComponent", "onShakeDetected": )" + Note("shake")});
  for (const float pause : {0.1f, 0.6f, 0.1f, 0.1f, 0.1f, 0.6f}) {
    room.Tap(toy);
    Wait(pause);
  }
  CHECK(TakeHeard(toy) == "spam spam ");

  const int finger = room.Press(toy);
  for (int i = 0; i < 8; ++i) room.Move(finger, {i % 2 ? -3 : 3, 0});
  CHECK(TakeHeard(toy) == "shake ");
  Wait(1);
  room.Move(finger, {3, 0});
  CHECK(TakeHeard(toy) == "shake ");
}

TEST("a switch steps the machines of other props, and a signal reaches their receivers") {
  const std::pair<const char*, const char*> rows[] = {
      {R"("EnterNextState")", "B"},
      {R"("EnterPreviousState")", "C"},
      {R"("EnterSpecificState", "targetStateName": "RestingC")", "RestingC"},
      {R"("EnterFirstViableTransition")", "A"}};
  PlayRoom room;
  for (const auto& [behaviour, state] : rows) {
    const Prop lamp =
        PutToy(room, "Torch",
               {Machine, R"("is": "RemoteEventReceiverComponent", "id": "Ear", "onEventTriggered": )" + Note("signal")},
               {3, 0}, MachineStates);
    const Prop button = PutToy(
        room, "Switch",
        {R"("is": "RemoteEventTriggerComponent", "targetEventReceiverIds": ["Nobody", "Ear"])",
         R"("is": "RemoteTappableTransformerComponent", "targetStateMachineTagIds": ["Lamp"], "onTapped": { "call": "TriggerRemoteEvent" },
           "onAnyTransitionTriggered": )" +
             Note("stepped") + R"(, "tapBehaviourType": )" + behaviour});
    room.Tap(button);
    CHECK(StateOf(lamp) == state);
    CHECK(TakeHeard(button) == (StateOf(lamp) == "A" ? "" : "stepped "));
    CHECK(TakeHeard(lamp) == "signal ");
    for (const Prop& prop : {lamp, button}) room.GetLifeTime()->Despawn(prop);
    Step();
  }
}

TEST("a tap, a lift and a landing each enter their state") {
  PlayRoom room;
  room.Put(R"({ "name": "Table", "from": "test/furniture" })", {4, 0});
  const std::string top = room.Find("Table")->GetDerivedTag<PropParent>()->GetTagId();
  const Prop toy =
      PutToy(room, "Torch",
             {Machine, R"("is": "TappableTransformerComponent")",
              R"("is": "DragDropTransformerComponent", "dragStartedStates": ["#B"], "propLandedStates": ["#A"],
         "parentSpecificLandedStates": [{ "parentTagIds": [")" +
                  top + R"("], "stateComponents": ["#C"] }])"},
             {}, MachineStates);
  const int finger = room.Carry(toy, {4, 1});
  CHECK(StateOf(toy) == "B");
  room.Lift(finger);
  room.Settle();
  CHECK(StateOf(toy) == "C");
  room.Tap(toy);
  CHECK(StateOf(toy) == "A");
}

TEST("each finger pulls its own prop out of a spawner, by holding still or by moving") {
  PlayRoom room;
  const Prop biscuit = room.Define(R"({ "name": "Crumb" })");
  const Prop bowl = room.Put(R"({ "name": "Jar", "components": [{ "is": "MovableComponent", "remove": true },
      { "add": true, "is": "DraggableSpawnerComponent" }] })");
  bowl->GetTag<DraggableSpawnerComponent>()->SetPropToSpawn(biscuit);
  room.Tap(bowl);
  Wait(0.3);
  CHECK(room.Count("Crumb") == 0);

  const int first = room.Press(bowl);
  Wait(0.2);
  CHECK(room.Count("Crumb") == 1);
  const int second = room.Press(bowl);
  room.Move(second, {4, 0});
  room.Move(first, {-4, 0});
  Wait(0.5);
  const List<Prop> crumbs = room.FindAll("Crumb");
  REQUIRE(crumbs.Count() == 2);
  CHECK((PlaceOf(crumbs[0]).x < -3 && PlaceOf(crumbs[1]).x > 3));

  room.GetLifeTime()->Despawn(crumbs[0]);
  room.Move(first, {-5, 0});
  room.GetLifeTime()->Despawn(bowl);
  room.Settle();
  CHECK(crumbs[1]->GetParentProp() == room.Map);
  CHECK(room.Session->GetActiveDrags().IsEmpty());
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());
}

TEST("a swimmer chases the finger within its water, and drifts on when it is let go") {
  PlayRoom room;
  const Prop tub = room.Put(R"({ "name": "Tub", "from": "test/furniture", "children": [
      { "add": true, "name": "Water", "at": [0, 3], "layer": 8, "components": [{ "is": "BoxCollider", "size": [8, 1] }] },
      { "add": true, "name": "Swimmer", "at": [0, 3], "components": [{ "is": "BoxCollider", "size": [1, 1] },
        { "is": "DraggableBackgroundPropComponent", "moveArea": "#Water", "maxSpeed": 3, "stoppingSquareDistance": 0.5,
          "driftTimeAfterDragStop": 1 }] }] })");
  const auto place = [&] { return PartOf<Transform>(tub, "Swimmer")->GetLocalPosition(); };
  const int finger = room.Press(PlaceOf(tub) + Vector2(0, 3));
  room.Move(finger, {6, 4});
  Wait(0.5);
  const float released = place().x;
  CHECK(released == doctest::Approx(1.5).epsilon(0.1));
  room.Lift(finger);
  Wait(3);
  CHECK((place().x > released + 1 && place().x < 4 && place().y <= 3.5f));
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());
}

TEST("an effect plays for each child, scaled to it, and those of a restored room are destroyed like the others") {
  PlayRoom room;
  const auto effect = [](const std::string& name) {
    return R"({ "add": true, "name": ")" + name + R"(", "active": false, "components": [{ "is": "SpriteRenderer" },
        { "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 9 } } }] })";
  };
  room.Put(R"({ "name": "Pool", "from": "test/furniture", "components": [{ "add": true, "is": "PlayFXOnChildAdded",
      "propParent": "#Top", "triggerOn": "OnChildLanded", "userSerializedTimelineDirector": true, "timelineDirector": "#Splash",
      "defaultTimelineDirector": "#Ripple", "useChildBoundsVfxScaling": true, "childBoundsScalingMode": "ScaleWithBoundsY" }],
      "children": [)" +
           effect("Splash") + ", " + effect("Ripple") + "] }");
  const auto playing = [&] {
    std::string found;
    for (const auto& director : room.Find("Pool")->GetComponentsInChildren<TimelineDirector>()) {
      found += Format("{0} {1} {2};", director->GetName().substr(0, 6), director->GetTransform()->GetLocalScale().x,
                      director->GetComponent<SpriteRenderer>()->GetSortingOrder());
    }
    return found;
  };

  const Prop toy = room.Put(R"({ "name": "Stick", "entry": { "boundsSize": [3, 12] } })", {5, 0});
  room.Lift(room.Carry(toy, {0, 3}));
  CHECK(playing() == "");
  room.Settle();
  CHECK(playing() == "Splash 5 30000;");

  room.Reopen();
  CHECK(playing() == "Ripple 5 30000;");
  for (const float x : {5, 0, 5, 0}) room.Drag(room.Find("Stick"), {x, 1});
  CHECK(playing() == "Splash 5 30000;");
  CHECK(room.Find("Pool")->GetComponentsInChildren<TimelineDirector>(Inactive::Include).Count() == 3);
}

TEST("a released prop stays in the air, untouchable and unsaved, and its timeline's end is told") {
  PlayRoom room;
  const Prop balloon = PutToy(
      room, "Floater",
      {R"("is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 2 } })",
       R"("is": "TimelineCompletedActionComponent", "timelineDirector": "#", "onTimelineCompleted": )" + Note("gone"),
       R"("is": "StartTimelineDirectorWithRandomTime", "timelineDirector": "#")",
       R"("is": "ReleaseActionComponent", "addToGroundOnRelease": true, "disableSaveOnRelease": true, "collidersToDisable": ["#"],
         "releaseAction": { "call": "HandleStateEntered" })"});
  balloon->GetTransform()->SetPosition({1, 2, 0});
  balloon->GetTag<ReleaseActionComponent>()->Release();
  CHECK(PartOf<TimelineDirector>(balloon)->GetPlayer()->GetTime() > 0);
  Wait(2.1);
  CHECK(IsNear(PlaceOf(balloon), {1, 2}));
  CHECK(TakeHeard(balloon) == "gone ");
  CHECK(room.Save().find("Floater") == std::string::npos);
}

TEST("a part tells when it is switched on and off, from the start on, but not when it ends") {
  PlayRoom room;
  const auto part = [](const std::string& name, const std::string& isActive) {
    return R"({ "add": true, "name": ")" + name + R"(", "active": )" + isActive +
           R"(, "components": [{ "is": "OnGameObjectActivationActionComponent", "onEnableEvent": { "target": "#:Diary",
        "call": "Note", "with": ")" +
           name + R"(+" }, "onDisableEvent": { "target": "#:Diary", "call": "Note", "with": ")" + name + R"(-" } }] })";
  };
  const Prop plant = PutToy(room, "Plant", {}, {}, part("Leaf", "true") + ", " + part("Bud", "false"));
  CHECK(TakeHeard(plant) == "Leaf+ ");
  for (const bool isActive : {true, false}) plant->GetTransform()->Find("Bud")->GetOwner()->SetActive(isActive);
  CHECK(TakeHeard(plant) == "Bud+ Bud- ");
  Destroy(plant->GetTransform()->Find("Leaf")->GetOwner());
  Step();
  CHECK(TakeHeard(plant) == "");
}

}  // namespace Testing::ReactionTest
