#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/support/PlayRoom.h"

namespace Testing::StateMachineTest {

using Machine = Ref<StateMachineComponent>;

/// A lamp with the pairs Off, Dim and Bright; the last rests in Shining. Each state has the fields given for it.
Machine PutLamp(PlayRoom& room, std::map<std::string, std::string> fields = {}, const std::string& components = "") {
  std::string states;
  for (const std::string name : {"Off", "Dim", "Bright", "Shining"}) {
    states += R"(, { "add": true, "name": ")" + name + R"(", "components": [{ "is": "PropState")" +
              (fields.contains(name) ? ", " + fields[name] : "") + " }] }";
  }
  const Prop lamp = room.Put(R"({ "name": "Torch", "components": [)" + components + R"(
    { "add": true, "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 9 } } },
    { "add": true, "is": "StateMachineComponent", "allStates": [
      { "state": "#Off" }, { "state": "#Dim" }, { "state": "#Bright", "defaultState": "#Shining" }] }],
    "children": [{ "add": true, "name": "Top", "from": "test/surface", "at": [0, 1] })" +
                             states + "] }");
  return lamp->GetTag<StateMachineComponent>();
}

Ref<StateComponent> StateOf(Machine machine, const char* name) {
  return PartOf<StateComponent>(machine->GetProp(), name);
}

TEST("next and previous go round, past the states that refuse") {
  PlayRoom room;
  const Machine lamp = PutLamp(room, {{"Dim", R"("enterCondition": { "is": "ChildCountCondition", "propParent": "#Top",
    "mode": "HasChildren" })"}});
  const auto walk = [&](bool forwards) {
    std::string way;
    for (int i = 0; i < 3; ++i) {
      CHECK((forwards ? lamp->TryEnterNextState() : lamp->TryEnterPreviousState()));
      way += lamp->GetCurrentStateName() + " ";
    }
    return way;
  };

  CHECK_FALSE(lamp->EnterState(StateOf(lamp, "Dim")));
  CHECK(walk(true) == "Bright Off Bright ");
  room.Put("Acorn", {0, 1});
  CHECK(walk(true) == "Off Dim Bright ");
  CHECK(walk(false) == "Dim Off Bright ");
  CHECK(lamp->GetProp()->GetLastInteraction() == "Bright");
}

TEST("a machine comes back in the resting form of its saved state, or in its first when that is gone") {
  PlayRoom room;
  const Machine lamp = PutLamp(room);
  lamp->EnterState(StateOf(lamp, "Bright"));
  const std::string saved = room.Save();
  room.Reopen(saved);
  CHECK(room.Find("Torch")->GetTag<StateMachineComponent>()->GetCurrentStateName() == "Shining");

  PutLamp(room, {{"Bright", R"("id": "renamed")"}});
  room.Reopen(saved);
  CHECK(room.Find("Torch")->GetTag<StateMachineComponent>()->GetCurrentStateName() == "Off");
}

TEST("a machine comes back in a state that asks for what is restored after it") {
  PlayRoom room;
  const Machine lamp = PutLamp(room, {{"Dim", R"("enterCondition": { "is": "ChildCountCondition", "propParent": "#Top",
    "mode": "HasChildren" })"}});
  room.Put("Acorn", {0, 1});
  REQUIRE(lamp->EnterState(StateOf(lamp, "Dim")));
  room.Reopen();
  CHECK(room.Find("Torch")->GetTag<StateMachineComponent>()->IsCurrentState(
      PartOf<StateComponent>(room.Find("Torch"), "Dim")));
}

TEST("an entry leaves the old state, drives the timelines, and may be nested from its own event") {
  PlayRoom room;
  const Machine lamp = PutLamp(room, {{"Dim", R"("enterAction": { "timelineDirector": "#/" },
                                                 "exitAction": { "timelineDirector": "#/", "actionType": "Pause" })"},
                                      {"Off", R"("enterAction": { "timelineDirector": "#/", "actionType": "Stop" })"}});
  const Shared<ITimelineDirector> player = lamp->GetComponent<TimelineDirector>()->GetPlayer();
  lamp->EnterNextState();
  CHECK(player->GetState() == GraphPlaybackState::Playing);

  std::string heard;
  const Connection connections[] = {
      StateOf(lamp, "Dim")->OnExited.Add([&](auto) { heard += "left "; }),
      StateOf(lamp, "Bright")->OnEntered.Add([&](auto) { heard += "entered "; }),
      lamp->OnStateChanged.Add([&](Ref<StateComponent> state) {
        if (state->GetName() == "Bright") lamp->ReEnterCurrentDefaultState();
      }),
      lamp->OnStateChanged.Add([&](Ref<StateComponent> state) { heard += state->GetName() + " "; })};
  lamp->EnterNextState();
  CHECK(heard == "left entered Shining Bright ");
  CHECK(lamp->GetCurrentStateName() == "Shining");
  CHECK(player->GetState() == GraphPlaybackState::Paused);

  heard = "";
  lamp->EnterFirstEnterableStateSafe({nullptr, StateOf(lamp, "Bright"), StateOf(lamp, "Dim")}, true);
  CHECK(heard == "");
  lamp->EnterNextState();
  CHECK(player->GetState() == GraphPlaybackState::Stopped);
}

TEST("entry conditions give their answers") {
  const std::string no = R"({ "is": "AlwaysFalseStateCondition" })";
  const std::string yes = R"({ "is": "LogicalOperatorCondition" })";
  const std::pair<std::string, bool> rows[] = {
      {R"("LogicalOperatorCondition", "logicalOperatorType": "Or")", false},
      {R"("LogicalOperatorCondition", "logicalOperatorType": "Or", "conditions": [)" + yes + "," + no + "]", true},
      {R"("LogicalOperatorCondition", "conditions": [)" + no + "," + yes + "]", false},
      {R"("IsNotThisStateCondition", "stateMachineComponent": "#/")", true},
      {R"("IsNotThisStateCondition")", false},
  };
  PlayRoom room;
  for (const auto& [condition, passes] : rows) {
    CAPTURE(condition);
    const Machine lamp = PutLamp(room, {{"Dim", R"("enterCondition": { "is": )" + condition + "}"}});
    CHECK(lamp->EnterState(StateOf(lamp, "Dim")) == passes);
    if (condition.find("IsNotThis") != condition.npos) CHECK_FALSE(lamp->EnterState(StateOf(lamp, "Dim")));
    CHECK(lamp->EnterState(StateOf(lamp, "Dim"), true));
  }
}

TEST("the first transition whose condition takes the data is followed") {
  PlayRoom room;
  const Prop pool = room.Put(
      R"({ "name": "Tub", "from": "test/furniture", "entry": { "labels": { "allLabels": ["Pool", "Sink"] } } })",
      {4, 0});
  const ParentDragContext intoPool = {DragEventType::DragEnded, PartOf<Surface>(pool, "Top")};
  const std::string word = R"("DataIsStringCondition", "string": "go", "shouldMatch": true)";
  const std::string labels = R"("ParentDragContextPropLabelCondition", "propLabels": ["Pool", )";

  const std::tuple<std::string, StateTransitionData, bool> rows[] = {
      {word, "go", true},
      {word, "stay", false},
      {R"("DataIsStringCondition", "string": "go")", {}, true},
      {R"("DataIsObjectCondition", "object": "#Top", "shouldMatch": true)", pool, false},
      {R"("DataIsObjectCondition", "object": "#Top")", pool, true},
      {labels + R"("Sink"], "shouldContain": true)", intoPool, true},
      {labels + R"("Bed"], "shouldContain": true)", intoPool, false},
      {labels + R"("Bed"])", "go", false},
      {R"("PropParentHasLabelCondition", "prop": "#/", "propLabels": ["Pool"])", {}, true},
      {R"("LogicalOperatorCondition", "logicalOperatorType": "Or")", {}, true},
      {R"("LogicalOperatorCondition", "conditions": [{ "is": )" + word + "}]", {}, false},
  };
  for (const auto& [condition, data, passes] : rows) {
    CAPTURE(condition);
    const Machine lamp = PutLamp(room, {{"Off", R"("transitions": [{ "toState": "#Dim", "condition": { "is": )" +
                                                    condition + R"( } }, { "toState": "#Bright" }])"}});
    CHECK(lamp->TryEnterFirstViableTransition(data));
    CHECK(lamp->GetCurrentStateName() == (passes ? "Dim" : "Bright"));
    CHECK_FALSE(lamp->TryEnterFirstViableTransition(data));
    room.GetLifeTime()->Despawn(lamp->GetProp());
  }
}

TEST("being lifted and put down can drive a machine") {
  PlayRoom room;
  room.Put(R"({ "name": "Tub", "from": "test/furniture", "entry": { "labels": { "allLabels": ["Pool"] } } })", {4, 0});
  std::string trigger = "DragEventTransitionTriggerComponent";
  SUBCASE("by the drag") {}
  SUBCASE("by the change of surface") { trigger = "OnParentChangedTransitionTriggerComponent"; }
  const Machine lamp = PutLamp(room,
                               {{"Dim", R"("transitions": [{ "toState": "#Off" }])"},
                                {"Off", R"("transitions": [{ "toState": "#Dim", "condition": {
    "is": "ParentDragContextPropLabelCondition", "propLabels": ["Pool"], "shouldContain": true } }])"}},
                               R"({ "add": true, "is": ")" + trigger + R"(", "stateMachineComponent": "#" },)");

  room.Drag(lamp->GetProp(), {4, 1});
  CHECK(lamp->GetCurrentStateName() == "Dim");
  room.Carry(lamp->GetProp(), {4, 1});
  CHECK(lamp->GetCurrentStateName() == "Off");
}

}  // namespace Testing::StateMachineTest
