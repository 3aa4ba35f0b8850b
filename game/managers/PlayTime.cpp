/*
 * Turns the app timing's ticks into milliseconds, dropping the remainder. The manager system and
 * its timing must exist.
 */
#include "game/managers/PlayTime.h"

#include "game/managers/ManagerSystem.h"
#include "game/platform/timing/AppTiming.h"

namespace Corvane::World {

int64_t GetTimeSinceFirstStartAppMs() {
  const TimeSpan time = ManagerSystem::Instance()->GetAppTiming()->GetFirstStartRunningDuration();
  return time.GetTicks() / TimeSpan::TicksPerMillisecond;
}

}  // namespace Corvane::World
