/*
 * Plays an animation of two clips on a built object and compares its transform after given numbers
 * of frames, at 60 frames per second. MakeLid builds and starts the player; the tests differ in
 * the fields they pass in.
 */
#include "game/Gameplay/tweens/SimpleTransformAnimation.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Testing::SimpleTransformAnimationTest {

using namespace Engine;
using namespace Corvane::World;

/// The lid slides from 0.2 to 0.4 s and, after a gap, grows from 0.6 to 1 s. The other track has no binding.
Ref<SimpleTransformAnimationPlayer> MakeLid(const std::string& fields) {
  // The clips are listed in the wrong order on purpose, and the object starts at x = 9, away from
  // every value that the clips set.
  const auto player = Build(R"({ "at": [9, 9], "turn": 30, "components": [
    { "is": "SimpleTransformAnimationPlayer", "trackBindings": ["#"], )" +
                            fields + R"(,
      "animation": { "is": "SimpleTransformAnimation", "tracks": [
        { "clips": [
          { "timeStartPosition": 0.6, "timeEndPosition": 1, "animateScale": true, "endScale": 3,
            "interpolationCurve": [[0, 0, 2], [1, 2, 2]] },
          { "timeStartPosition": 0.2, "timeEndPosition": 0.4, "animatePosition": true, "startPosition": [1, 0],
            "endPosition": [5, 0] }] },
        { "clips": [{ "timeEndPosition": 0.5, "animateRotation": true, "endRotation": 90 }] }] } }] })")
                          ->GetComponent<SimpleTransformAnimationPlayer>();
  player->Play();
  return player;
}

TEST("clips play in the order of their times, hold through gaps, and leave alone what they don't animate") {
  const auto player = MakeLid(R"("loop": false)");
  const Ref<Transform> lid = player->GetTransform();
  const struct {
    int Frame;
    // Before its clip begins, x already has the start value 1. At frame 42 (0.7 s) the scale clip
    // is a quarter through and its curve gives 0.5, so the scale is 2. At frame 54 the curve gives
    // 1.5, which counts as 1.
    float X, Scale;
  } moments[] = {{6, 1, 1}, {18, 3, 1}, {30, 5, 1}, {42, 5, 2}, {54, 5, 3}, {70, 5, 3}};

  int frame = 0;
  for (const auto& moment : moments) {
    CAPTURE(moment.Frame);
    Step(moment.Frame - std::exchange(frame, moment.Frame));
    CHECK(lid->GetLocalPosition().x == doctest::Approx(moment.X).epsilon(0.001));
    CHECK(lid->GetLocalScale().y == doctest::Approx(moment.Scale).epsilon(0.001));
    CHECK(lid->GetLocalEulerAngles().z == doctest::Approx(30));
    CHECK(player->IsPlaying() == (frame < 60));
  }
}

TEST("a loop goes on with what is left of the frame, and a stop leaves things where they are") {
  const auto player = MakeLid(R"("playbackSpeed": 6.5, "evaluateFunction": "LateUpdate")");
  // 12 frames at speed 6.5 are 1.3 s, so the second round is at 0.3 s and x is 3. Starting each
  // round at zero would give about 1.3.
  Step(12);
  CHECK(player->GetTransform()->GetLocalPosition().x == doctest::Approx(3).epsilon(0.001));
  player->Stop();
  Step(2);
  CHECK(player->GetTransform()->GetLocalPosition().x == doctest::Approx(3).epsilon(0.001));
}

}  // namespace Testing::SimpleTransformAnimationTest
