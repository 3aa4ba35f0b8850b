/*
 * Warms the shaders in batches of 10 or 50 until WarmUp returns true.
 */
#include "game/managers/ShaderManager.h"

#include "engine/core/Clock.h"
#include "engine/graphics/ShaderCollection.h"

namespace Corvane::World {

Task<> ShaderManager::WarmupAsync() {
  constexpr double FrameBudget = 0.5;
  double frameStart = Clock::GetRealTime();
  while (!_collection->WarmUp(_warmUpVariantsPerIteration)) {
    if (Clock::GetRealTime() - frameStart <= FrameBudget) continue;
    co_await NextFrame();
    // Measured afresh, so the wait for the frame doesn't count against the budget.
    frameStart = Clock::GetRealTime();
  }
}

}  // namespace Corvane::World
