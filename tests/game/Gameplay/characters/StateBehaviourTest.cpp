#include "engine/animation/Animator.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/tweens/Lerper.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Testing::StateBehaviourTest {

using namespace Engine;

/// "Go" leads from a state without behaviours to one of a second with these, and back.
Ref<Animator> BuildWith(const std::string& behaviours) {
  return Build(R"({ "components": [{ "is": "Animator", "controller": { "is": "AnimatorController",
    "parameters": { "Go": "Bool", "Fired": "Trigger", "Flag": "Bool", "Share": "Float" },
    "layers": [{ "states": [
      { "name": "Out", "transitions": [{ "to": "In", "when": "Go", "seconds": 0 }] },
      { "name": "In", "clip": { "is": "AnimatorClip", "length": 1, "loops": true, "curves": {} }, "behaviours": [)" +
               behaviours + R"(], "transitions": [{ "to": "Out", "when": "!Go", "seconds": 0 }] }] }] } }] })")
      ->RequireComponent<Animator>();
}

void Visit(Ref<Animator> animator, bool isIn, float seconds) {
  animator->SetBool(AnimatorHash("Go"), isIn);
  Wait(seconds);
}

TEST("an actionable state fires once a visit, after its point, and no more often than it may") {
  const auto animator = BuildWith(R"({ "is": "ActionableStateBehaviour", "triggerName": "Fired", "maxCount": 2 })");
  constexpr int fired = AnimatorHash("Fired");
  for (const bool fires : {true, true, false}) {
    Visit(animator, true, 0.9f);
    CHECK(!animator->GetBool(fired));
    Wait(0.3f);
    CHECK(animator->GetBool(fired) == fires);
    animator->ResetTrigger(fired);
    Wait(1.2f);
    CHECK(!animator->GetBool(fired));
    Visit(animator, false, 0.1f);
  }
}

TEST("a state holds its flag while it lasts, and a random share of one value is 0") {
  const auto animator = BuildWith(R"({ "is": "SetBooleanBehaviour", "parameterName": "Flag" },
      { "is": "RandomAnimationStateBehaviour", "parameterName": "Share", "parameterType": "Float", "range": 1 })");
  animator->SetFloat(AnimatorHash("Share"), 0.5f);
  Visit(animator, true, 0.1f);
  CHECK(animator->GetBool(AnimatorHash("Flag")));
  CHECK(animator->GetFloat(AnimatorHash("Share")) == 0);
  Visit(animator, false, 0.1f);
  CHECK(!animator->GetBool(AnimatorHash("Flag")));
}

TEST("a fader goes to its end at its speed, rests, and comes back") {
  const auto object = Build(R"({ "components": [{ "is": "SpriteRenderer" },
      { "is": "SpriteRendererFader", "spriteRenderer": "#", "speed": 2 }] })");
  const auto fader = object->RequireComponent<Corvane::World::Lerper>();
  const auto sprite = object->RequireComponent<SpriteRenderer>();
  Wait(0.25f);
  CHECK(sprite->GetColor().A == doctest::Approx(0.5).epsilon(0.05));
  Wait(0.3f);
  CHECK(!fader->IsEnabled());
  fader->Play(true);
  Wait(0.55f);
  CHECK(sprite->GetColor().A == 0);
}

}  // namespace Testing::StateBehaviourTest
