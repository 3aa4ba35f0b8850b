/*
 * Runs tweens on a scene object against the test clock and compares its transform with values
 * worked out by hand. Each Stage owns a fresh object, whose tweener moves the transform that the
 * checks read. Tweens are started first, then time is let pass with Wait or Step, and only then is
 * the transform read, since tweens advance with the frames.
 */
#include "engine/scene/Transform.h"
#include "game/Gameplay/tweens/TransformTweenerComponent.h"
#include "tests/support/Test.h"

namespace Testing::TweenTest {

using namespace Corvane::World;
using namespace Engine;

struct Stage {
  Ref<TransformTweenerComponent> Tweener = SceneObject::Create("Thing")->AddComponent<TransformTweenerComponent>();
  Ref<Transform> Thing = Tweener->GetTransform();
};

TEST("each easing has its own way") {
  // Both sides of the middle are sampled, which tells the curves apart. In squares 0.25 to 0.0625,
  // out gives 1 - 0.75² = 0.4375, and in-out gives 2 · 0.25² = 0.125 in its first half.
  const std::pair<EaseType, Vector2> rows[] = {{EaseType::Linear, {0.25f, 0.75f}},
                                               {EaseType::EaseInQuad, {0.0625f, 0.5625f}},
                                               {EaseType::EaseOutQuad, {0.4375f, 0.9375f}},
                                               {EaseType::EaseInOutQuad, {0.125f, 0.875f}}};
  for (const auto& [type, expected] : rows) CHECK(Vector2(Ease(type, 0.25f), Ease(type, 0.75f)) == expected);
}

TEST("on one axis the oldest tween prevails; other axes, delays and added curves go their own ways") {
  Stage stage;
  const Curve hop({{0, 0}, {0.5f, 1}, {1, 0}});
  stage.Tweener->StartTween(TweenType::Position, {10, 99, 0}, 0, 1, EaseType::Linear, TweenConstraints::X);
  // Its clock runs while the older tween holds the axis. At 0.5 s x is 5, from the first tween,
  // and not -5; at 1.5 s this one is three quarters through and gives -15. The constraint keeps
  // the 99 out of y.
  stage.Tweener->StartTween(TweenType::Position, {-20, 99, 0}, 0, 2, EaseType::Linear, TweenConstraints::X);
  // The hop peaks at 1 after half a second and is scaled by 3, hence y = 3 at the first check.
  stage.Tweener->StartTween({TweenType::Position}, MakeShared<TweenVector3YCurveAdditive>(0.0f, 1.0f, hop, 3.0f));
  // With no duration the scale jumps to its end once the delay of 0.6 s is over, so it is still 1
  // at 0.5 s.
  stage.Tweener->StartTween(TweenType::LocalScale, Vector3(2), 0.6f, 0, EaseType::Linear);

  Wait(0.5);
  CHECK(stage.Thing->GetPosition().x == doctest::Approx(5));
  CHECK(stage.Thing->GetPosition().y == doctest::Approx(3));
  CHECK(stage.Thing->GetLocalScale() == Vector3(1));
  Wait(1);
  CHECK(stage.Thing->GetPosition().x == doctest::Approx(-15));
  CHECK(stage.Thing->GetLocalScale() == Vector3(2));
  Wait(1);
  CHECK_FALSE(stage.Tweener->IsEnabled());
}

TEST("stopping leaves things as they are, or completes the tweens and those that they start") {
  Stage stage;
  stage.Tweener->StartTween(TweenType::LocalPosition, {4, 0, 0}, 0, 1, EaseType::Linear, TweenConstraints::All, [&] {
    stage.Tweener->StartTween(TweenType::Rotation, {0, 0, 90}, 1, 1, EaseType::Linear);
  });
  Wait(0.5);
  // Half a second of the move is left, and 0.4 is that less a fifth of 0.5.
  CHECK(stage.Tweener->ComputeOverlapDelayWithPreviousTween(0.2f, 0.5f) == doctest::Approx(0.4));

  bool completes = false;
  SUBCASE("as they are") {}
  SUBCASE("completed") { completes = true; }
  // Completing puts x at 4 and runs the callback, whose rotation is completed too despite its
  // delay of 1 s. Otherwise x stays halfway at 2 and the rotation never starts.
  stage.Tweener->StopTweens(completes);
  Step();
  CHECK(stage.Thing->GetLocalPosition().x == doctest::Approx(completes ? 4 : 2));
  CHECK(stage.Thing->GetEulerAngles().z == doctest::Approx(completes ? 90 : 0));
}

TEST("a pinned scale keeps the foot on the ground, takes its whole time and calls back once") {
  Stage stage;
  int calls = 0;
  stage.Tweener->StartTween({TweenType::LocalScale, TweenType::LocalPosition},
                            MakeShared<TweenGroundPinnedScale>(Vector3(1), Vector3(2), -0.5f, 0.0f, 1.0f,
                                                               Curve::Linear(0, 0, 1, 1), [&] { ++calls; }));
  Wait(0.5);
  CHECK(stage.Thing->GetLocalScale().y == doctest::Approx(1.5));
  Wait(1);
  // At scale 2 the foot would sink to -1, so the tween must have raised the object by 0.5. The one
  // tween is registered for two types, yet calls back once.
  CHECK(stage.Thing->TransformPoint({0, -0.5f, 0}).y == doctest::Approx(-0.5).epsilon(0.01));
  CHECK(calls == 1);
}

}  // namespace Testing::TweenTest
