#include <set>

#include "engine/animation/Animator.h"
#include "engine/graphics/Renderer.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/states/FoldingSwitchers.h"
#include "game/Gameplay/states/StateChoosers.h"
#include "tests/support/Diary.h"

namespace Testing::StateHelpersTest {

/// With the states A, B, C and D.
Prop PutDial(PlayRoom& room, const std::string& components, Vector2 place = {}) {
  return room.Put(NotedProp{"Dial", components, "", {"A", "B", "C", "D"}}.ToJson(), place);
}

TEST("a match steps each candle that it is held over") {
  const std::pair<std::string, std::string> cases[] = {
      {R"("EnterNextState")", "Out Lit"}, {R"("EnterSpecificState", "targetStateName": "Burnt")", "Out Burnt"}};
  for (const auto& [behaviour, expected] : cases) {
    SUBCASE(behaviour.c_str()) {
      PlayRoom room;
      const std::string candle = NotedProp{
          "Candle",
          "",
          R"({ "name": "Wick", "from": "test/target", "at": [0, 1] })",
          {"Out", "Lit", "Burnt"}}.ToJson();
      const Prop left = room.Put(candle, {-3, 0});
      const Prop right = room.Put("Candle", {3, 0});
      const Prop match = room.Put(NotedProp{"Match", R"({ "is": "RemoteStateMachineTransformerComponent",
      "targetStateMachineTagIds": ["other", "machine"], "tapBehaviourType": )" +
                                                         behaviour + " }"}
                                      .ToJson());

      room.CarryOn(room.Carry(match, {-3, 0}), match, {3, 0});
      CHECK(Diary::Take(left) == expected);
      CHECK(Diary::Take(right) == expected);
    }
  }
}

TEST("groups go round from that of the saved state, and a state in no group is an error") {
  PlayRoom room;
  const std::string groups = R"({ "is": "StateGroupTransformerComponent", "stateGroups": [
    { "states": ["#A"] }, { "states": ["#C", "#B"] }, { "states": ["#D"] }] })";
  PartOf<StateMachineComponent>(PutDial(room, groups))->EnterNextState();
  room.Reopen();
  const Prop dial = room.Find("Dial");
  for (int i = 0; i < 3; ++i) PartOf<StateGroupTransformerComponent>(dial)->EnterNextStateGroup();
  CHECK(Diary::Take(dial) == "B D A C");

  CHECK_THROWS_WITH(PutDial(room, R"({ "is": "StateGroupTransformerComponent" })"),
                    "Unable to find state group index for current state: A");
}

TEST("a new prop begins one state further each year, and its template stays as it is") {
  PlayRoom room;
  for (const auto& [year, first] : {std::pair(2026, "A"), {2024, "C"}, {2013, "B"}, {2021, "B"}, {2027, "A"}}) {
    CAPTURE(year);
    CHECK(Diary::Take(PutDial(room, R"({ "is": "YearlyStateShifter", "startYear": )" + std::to_string(year) + "}")) ==
          first);
    CHECK(Diary::Take(room.Put("Dial")) == first);
  }
}

TEST("a die never shows one face twice in a row") {
  PlayRoom room;
  const Prop die = PutDial(room, R"({ "is": "StateMachineRandomHelper", "states": ["#B", "#C", "#D"] })");
  Diary::Take(die);
  std::string faces;
  for (int i = 0; i < 40; ++i) {
    PartOf<StateMachineRandomHelper>(die)->EnterRandomState();
    faces += Diary::Take(die);
  }
  CHECK(std::ranges::adjacent_find(faces) == faces.end());
  CHECK(std::set(faces.begin(), faces.end()) == std::set{'B', 'C', 'D'});
}

TEST("one state leads on to another, and a listed one is entered again on waking") {
  PlayRoom room;
  const Prop dial = PutDial(room, R"(
    { "is": "SwitchToTargetStateIfSourceStateEnteredComponent", "sourceState": "#B", "targetState": "#D" },
    { "is": "ReEnterStateWhenEnabledComponent", "statesToTryReEnter": ["#D"] })");
  const auto wake = [&] {
    dial->GetOwner()->SetActive(false);
    dial->GetOwner()->SetActive(true);
  };
  wake();
  PartOf<StateMachineComponent>(dial)->EnterNextState();
  wake();
  CHECK(Diary::Take(dial) == "A B D D");
}

TEST("a lantern gives light in one of its states, also when it is restored in that") {
  PlayRoom room;
  const Prop lantern = room.Put(NotedProp{
      "Lantern",
      R"({ "is": "LightingBehaviour" },
    { "is": "LightingState", "stateComponent": "#Dark" },
    { "is": "LightingState", "stateComponent": "#Lit", "lightingStateToSet": true })",
      "",
      {"Dark", "Lit"}}.ToJson());
  const auto givesLight = [&] { return PartOf<LightingBehaviour>(room.Find("Lantern"))->IsLightEmitter(); };
  CHECK_FALSE(givesLight());
  PartOf<StateMachineComponent>(lantern)->EnterNextState();
  CHECK(givesLight());
  room.Reopen();
  CHECK(givesLight());
  PartOf<StateMachineComponent>(room.Find("Lantern"))->EnterNextState();
  CHECK_FALSE(givesLight());
}

TEST("a blanket that is lifted folds, and what lay on it falls off") {
  PlayRoom room;
  const Prop blanket = room.Put(NotedProp{
      "Blanket",
      R"({ "is": "FoldableSurfaceStateSwitcherComponent",
    "propParentSceneObject": "#Top", "unfoldedState": "#Spread", "foldedState": "#Folded" })",
      R"({ "name": "Top", "from": "test/surface", "at": [0, 2] })",
      {"Spread", "Folded"}}.ToJson());
  const Prop acorn = room.Put("Acorn");
  REQUIRE(acorn->GetParentProp() == blanket);

  for (int i = 0; i < 2; ++i) PartOf<FoldableSurfaceStateSwitcherComponent>(blanket)->HandleDragBegan();
  room.Settle();
  CHECK(Diary::Take(blanket) == "Spread Folded");
  CHECK(acorn->GetParentProp() == room.Map);
  CHECK(distance(PlaceOf(acorn), Vector2(0, -3)) < 1.5f);  // beside the blanket
  CHECK(room.Put("Chestnut")->GetParentProp() == room.Map);
}

TEST("a shirt unfolds over a hanger, hangs on it, also after a visit, and folds when it is taken") {
  PlayRoom room;
  room.Put(R"({ "name": "Rail", "from": "test/furniture", "children": [
    { "name": "Top", "components": [{ "is": "Surface", "visualType": "Hanger" }] },
    { "add": true, "name": "Hook", "from": "test/target", "at": [0, 2.5] }] })",
           {4, 0});
  const Prop shirt = room.Put(NotedProp{
      "Shirt",
      R"({ "is": "WardrobePropStateSwitcherComponent",
    "foldedState": "#Folded", "hangedDragStateComponent": "#Held", "hangedWardrobeStateComponent": "#Hung",
    "hangInteractionCondition": { "is": "ParentVisualTypeCondition", "checkOtherProp": true, "parentVisualType": "Hanger" } })",
      "",
      {"Folded", "Held", "Hung"}}.ToJson());
  PartOf<RaycastSource>(shirt)->SetAllowedRaycastTargetTypes(RaycastTargetType::Default | RaycastTargetType::Hanger);

  const int finger = room.Carry(shirt, {4, 1});
  room.CarryOn(finger, shirt, {0, 1});
  room.CarryOn(finger, shirt, {4, 1});
  room.Lift(finger);
  CHECK(Diary::Take(shirt) == "Folded Held Folded Held Hung");

  room.Reopen();
  const Prop restored = room.Find("Shirt");
  CHECK(Diary::Take(restored) == "Hung");
  room.Drag(restored, {0, 0});
  CHECK(Diary::Take(restored) == "Folded");
}

TEST("a radio moves the characters on a stage while it plays, and nobody once it is gone") {
  PlayRoom room;
  room.Put(R"({ "name": "Stage", "from": "test/furniture",
    "children": [{ "name": "Top", "components": [{ "is": "Surface", "id": "stage" }] }] })",
           {4, 0});
  room.Put(NotedProp{"Wireless",
                     R"({ "is": "StateRemoteSurfaceCharacterAnimationTrigger", "controlStateMachine": "#",
    "targetPropParentTagIds": ["stage"], "statePairToAnimationParameters": [{ "statePairIndex": 1,
      "animationParameterName": "Step", "animationParameterType": "Int", "intParameterEnterValue": 7,
      "intParameterExitValue": 2 }] })",
                     "",
                     {"Off", "On"}}
               .ToJson(),
           {-4, 0});
  room.Reopen();
  const auto radio = PartOf<StateMachineComponent>(room.Find("Wireless"));
  const Prop dancer = room.Put(
      NotedProp{"Dancer", R"(
    { "is": "Animator", "controller": { "is": "AnimatorController", "parameters": { "Step": "Int" },
      "layers": [{ "name": "Base", "states": [{ "name": "Idle" }] }] } },
    { "is": "CharacterAnimatorController", "animator": "#" },
    { "is": "CharacterPropComponent", "characterAnimatorController": "#",
      "leftHandObjectHolderSynchronizeTransformComponent": "#Touch",
      "rightHandObjectHolderSynchronizeTransformComponent": "#Touch",
      "touchColliderSynchronizeTransformComponent": "#Touch" })",
                R"({ "name": "Touch", "components": [{ "is": "SynchronizeTransformComponent", "enabled": false }] })"}
          .ToJson(),
      {4, 0});
  const auto getStep = [&] { return PartOf<Animator>(dancer)->GetInteger(AnimatorHash("Step")); };

  CHECK(getStep() == 0);
  radio->EnterNextState();
  CHECK(getStep() == 7);
  radio->EnterNextState();
  CHECK(getStep() == 2);
  radio->EnterNextState();
  room.Drag(dancer, {0, 0});
  CHECK(getStep() == 2);
  room.Drag(dancer, {4, 0});
  CHECK(getStep() == 7);

  room.GetLifeTime()->Despawn(radio->GetProp());
  room.Session->GetGroundSurface()->ForceAddChild(dancer, {0, -3, 0}, false);
  CHECK(getStep() == 7);
}

TEST("furniture hides its outline while it is open, and has it again once it is shut") {
  PlayRoom room;
  const Prop fridge = room.Put("Fridge");
  room.Session->SetBuilderModeActive(true);
  const auto outline = PartOf<Renderer>(fridge, "Picture/Outline");
  for (const bool isShown : {true, false, true, false, true}) {
    CHECK(outline->IsEnabled() == isShown);
    PartOf<StateMachineComponent>(fridge)->EnterNextState();
  }
}

}  // namespace Testing::StateHelpersTest
