/*
 * Checks that, 30 days into play, a frame still advances both clocks by a sixtieth of a second and
 * a slow step falls due in 150 of 600 frames.
 */
#include "engine/graphics/SlowMotion.h"

#include "engine/core/Clock.h"
#include "tests/support/Ears.h"
#include "tests/support/Test.h"

namespace Testing::SlowMotions {

using namespace Engine;

TEST("After weeks of play every frame still counts, and slow movements take as many steps a second") {
  // At 2,592,000 seconds a float moves in steps of 0.25, which would swallow a whole frame.
  Clock::SkipPlay(30 * 24 * 3600);
  int steps = 0;
  for (int frame = 0; frame < 600; ++frame) {
    const double before = Clock::GetTime(), unscaledBefore = Clock::GetUnscaledTime();
    Step();
    CHECK(Clock::GetTime() - before == Near{1.0 / 60});
    CHECK(Clock::GetUnscaledTime() - unscaledBefore == Near{1.0 / 60});
    steps += SlowMotion::IsStepDue();
  }
  CHECK(steps == 150);
}

}  // namespace Testing::SlowMotions
