/*
 * Tests how an animator runs through a graph of states, fades, blends, layers and clip events.
 * Most tests build a Doll, whose graph and clips are baked from JSON, set parameters, step the
 * game and then look at two things: the x of its arm, which tells the mix of clips, and the diary,
 * which tells the order of entering, leaving and events. The diary is shared by all dolls and
 * emptied by each new one, so a test should have one Doll at a time. The last test bakes faulty
 * graphs instead.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/AnimatorClip.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Transform.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Ears.h"
#include "tests/support/Pictures.h"
#include "tests/support/Templates.h"

namespace AnimatorTest {

using namespace Engine;
using namespace Testing;

// Checked while compiling, so the hash has to stay a constant expression. The second value shows
// that the result is signed.
static_assert(AnimatorHash("Sit") == 1928080432 && AnimatorHash("Stand") == -1518848078);

// "+" marks a state entered and "-" one left, while a bare name is the clip that an event brought
// along.
std::string diary;

struct StateDiarist : StateBehaviour {
  void OnStateEnter(Ref<Animator> animator, AnimatorStateInfo, int) override {
    diary += "+" + Name + " ";
    // Where Sets is empty, this sets a trigger that the graph has no parameter for, and nothing
    // follows. Only Known sets a real one, Wave.
    animator->SetTrigger(AnimatorHash(Sets));
  }
  void OnStateExit(Ref<Animator>, AnimatorStateInfo, int) override { diary += "-" + Name + " "; }

  std::string Name;
  std::string Sets;

  FIELDS(StateBehaviour, Name, Sets)
};
REGISTER(StateDiarist)

struct ClipEventDiarist : Component {
  void HearClip(Ref<Object> with) { diary += with.As<Asset>()->GetName() + " "; }

  FIELDS(Component)
};
// The method is registered too, since the event in wave.json calls it by its name.
REGISTER(ClipEventDiarist, &ClipEventDiarist::HearClip)

struct Doll {
  // The numbers are chosen to be told apart: the arm rests at 2, low holds it at 10, high at 20,
  // and wave climbs from 0 to 2 in half a second and starts again. The members below need this
  // content when they load the doll, so it has to be declared first.
  const BakedContent Content{BakedContent::Files{
      {"low.json", R"({"is": "AnimatorClip", "length": 1, "curves": {"Arm:at.x": 10}})"},
      {"high.json", R"({"is": "AnimatorClip", "length": 1, "curves": {"Arm:at.x": 20}})"},
      {"wave.json", R"({"is": "AnimatorClip", "loops": true, "curves": {"Arm:at.x": [[0, 0, 4], [0.5, 2, 4]]},
          "events": [{"at": 0.25, "call": "HearClip", "with": "low"}]})"},
      {"tall.json", R"({"is": "AnimatorOverrideController", "controller": "graph",
          "clips": [{"original": "low", "override": "high"}]})"},
      {"graph.json", R"({"is": "AnimatorController",
          "parameters": {"Go": "Trigger", "Back": "Trigger", "Wave": "Trigger", "Mix": "Float", "Index": "Int"},
          "layers": [
            {"name": "Base", "anyState": [{"to": "Rest", "when": "Back", "seconds": 0.5}], "states": [
              {"name": "Rest", "behaviours": [{"is": "StateDiarist", "name": "Rest"}],
               "transitions": [{"to": "Blend", "when": "Go, Index == 0", "seconds": 0.5}]},
              {"name": "Blend", "by": "Mix", "blend": [{"at": 0, "clip": "low"}, {"at": 1, "clip": "high"}],
               "behaviours": [{"is": "StateDiarist", "name": "Blend"}]},
              {"name": "Known", "number": 7, "clip": "high",
               "behaviours": [{"is": "StateDiarist", "name": "Known", "sets": "Wave"}]},
              {"name": "Breathing", "number": 8, "clip": "wave"}]},
            {"name": "Extra", "isAdditive": true, "states": [
              {"name": "Still", "transitions": [{"to": "Waving", "when": "Wave", "seconds": 0}]},
              {"name": "Waving", "clip": "wave", "transitions": [{"to": "Still", "after": 2, "seconds": 0}]}]}]})"},
      {"doll.json", R"({"components": [{"is": "Animator", "controller": "graph"}, {"is": "ClipEventDiarist"}],
          "children": [{"name": "Arm", "at": [2, 0]}]})"}}};
  const Ref<SceneObject> Root = Instantiate(Assets::Load<Template>("doll"));
  const Ref<Animator> Player = Root->GetComponent<Animator>();

  Doll() { diary.clear(); }

  /// Sets a trigger and runs so many seconds from the frame that hears it.
  float After(const char* trigger, float seconds) const {
    Player->SetTrigger(AnimatorHash(trigger));
    // The extra step is the frame that hears the trigger: 0.25 seconds make 1 + 15 steps. An empty
    // trigger name just lets time pass.
    Step(1 + std::lround(seconds * 60));
    return X();
  }
  float X() const { return Root->GetTransform()->Find("Arm")->GetLocalPosition().x; }
};

TEST("A trigger waits for its transition, which fades, can be turned round without a jump, and ends at rest") {
  Doll doll;
  doll.Player->SetInteger(AnimatorHash("Index"), 1);
  // Go is set but Index is 1, so the arm stays at rest. The trigger isn't used up by this: below,
  // setting Index to 0 is enough to start the fade.
  CHECK(doll.After("Go", 1) == 2);
  doll.Player->SetInteger(AnimatorHash("Index"), 0);
  // Halfway through the fade of 0.5 seconds the arm is halfway from 2 to 10. Rest is not left
  // before the fade ends, so the diary has no "-Rest" yet.
  CHECK(doll.After("", 0.25f) == Near{6});
  CHECK(diary == "+Rest +Blend ");

  // Back comes in the middle of the fade. Rest is left and entered anew, and the arm goes on from
  // where it is instead of starting at 10.
  const float turned = doll.After("Back", 0);
  CHECK(turned == Near{6.4, 0.01});
  CHECK(doll.After("", 0) == Near{turned, 0.05});
  CHECK(diary == "+Rest +Blend -Rest +Rest ");
  // 0.6 seconds outlast the fade of 0.5, so Blend has been left and nothing of its clip remains.
  CHECK(doll.After("", 0.6f) == 2);
  CHECK(diary == "+Rest +Blend -Rest +Rest -Blend ");
}

TEST("A blend follows its parameter, and other clips take over in the same state with the same behaviours") {
  Doll doll;
  CHECK(doll.After("Go", 0.6f) == Near{10});
  // Between the clips the arm is at 10 + 0.25 * 10 = 12.5. A parameter beyond either end counts as
  // that end, so 3 gives 20 and -1 gives 10.
  for (const auto& [mix, x] : {std::pair(0.25f, 12.5), {3, 20}, {-1, 10}}) {
    doll.Player->SetFloat(AnimatorHash("Mix"), mix);
    doll.Player->Evaluate(0);
    CHECK(doll.X() == Near{x});
  }

  // Number 1 is that of Blend, the second state in the graph with a behaviour.
  const auto behaviour = doll.Player->GetBehaviours<StateDiarist>()[1];
  doll.Player->SetController(Assets::Load<RuntimeAnimatorController>("tall"));
  doll.Player->Evaluate(0);
  // Mix is still -1, which picks the clip at 0. That was low, and the override has put high in its
  // stead.
  CHECK(doll.X() == Near{20});
  CHECK(doll.Player->GetCurrentClips(0)[0]->GetName() == "high");
  CHECK(doll.Player->GetBehaviours<StateDiarist>()[1] == behaviour);
  // A copy of the doll gets behaviours of its own, so the two don't share what these keep.
  CHECK(Instantiate(doll.Root)->GetComponent<Animator>()->GetBehaviours<StateDiarist>()[1] != behaviour);
}

TEST("A state is played by its number; what its behaviour sets counts next time; a layer adds a loop with events") {
  Doll doll;
  Step();
  doll.Player->Play(7);
  Step();
  // Known has set Wave on entering, yet the other layer is still in Still after the same step. A
  // state without a number goes by the hash of its name.
  CHECK(doll.Player->GetCurrentState(1).Number == AnimatorHash("Still"));
  // One step starts the loop and 45 more take it to 0.75 seconds, which is 0.25 into its second
  // round. There wave is at 1, added to the 20 of high.
  CHECK(doll.After("", 0.75f) == Near{21, 0.01});
  doll.Player->SetLayerWeight(1, 0.5f);
  doll.Player->Evaluate(0);
  CHECK(doll.X() == Near{20.5, 0.01});
  // "after" counts rounds here, not seconds: two rounds of half a second bring two events, hence
  // just two "low" in the diary.
  CHECK(doll.After("", 2) == 20);
  CHECK(diary == "+Rest -Rest +Known low low ");
}

TEST("A loop that has played for weeks still moves in every frame") {
  Doll doll;
  doll.Player->Play(8);
  Step();
  // That is 2592000 seconds, where neighbouring floats are 0.25 apart. A sixtieth of a second
  // added to such a float would be lost, and the arm would stand still.
  doll.Player->Evaluate(30 * 24 * 3600);
  for (int frame = 0; frame < 60; ++frame) {
    const float before = doll.X();
    Step();
    CHECK(std::abs(doll.X() - before) > 0.01f);
  }
}

TEST("Out of view a culled animator goes on without moving anything") {
  Doll doll;
  AddSmallCamera();
  doll.Player->SetCullingMode(AnimatorCullingMode::CullUpdateTransforms);
  doll.Root->GetTransform()->SetPosition({50, 0, 0});
  // The arm stays at 2 because nothing is written to it, not because Go went unheard. X is a local
  // position, so moving the root doesn't alter it.
  CHECK(doll.After("Go", 1) == 2);
  doll.Root->GetTransform()->SetPosition({0, 0, 0});
  // A single step in view shows 10, the end of the fade. Had the fade waited, the arm would still
  // be near 2.
  CHECK(doll.After("", 0) == Near{10});
}

TEST("A slip in a graph stops the bake") {
  const std::pair<const char*, const char*> slips[] = {{R"({"to": "B", "when": "Go"})", "no state \"B\""},
                                                       {R"({"to": "A", "when": "Og"})", "no parameter \"Og\""},
                                                       {R"({"to": "A", "when": "Go > x"})", "is no number"},
                                                       {R"({"to": "A"})", "needs \"when\""}};
  for (const auto& [transition, error] : slips) {
    const std::string graph = std::string(R"({"is": "AnimatorController", "parameters": {"Go": "Int"}, "layers": [
        {"name": "Base", "states": [{"name": "A", "transitions": [)") +
                              transition + "]}]}]}";
    // The bake happens in the constructor, so the error comes before any animator exists.
    CHECK_THROWS_WITH(BakedContent(BakedContent::Files{{"graph.json", graph}}), doctest::Contains(error));
  }
}

}  // namespace AnimatorTest
