#include "game/managers/PlayTime.h"

#include "game/platform/timing/AppTiming.h"
#include "game/startup/ManagerSystem.h"

namespace Corvane::World {

int64_t GetTimeSinceFirstStartAppMs() {
  const TimeSpan time = ManagerSystem::Instance()->GetAppTiming()->GetFirstStartRunningDuration();
  return time.GetTicks() / TimeSpan::TicksPerMillisecond;
}

}  // namespace Corvane::World
