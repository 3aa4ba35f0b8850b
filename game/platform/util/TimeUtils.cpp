#include "game/platform/util/TimeUtils.h"

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"

namespace Corvane::Enterprise {
namespace {

struct TimeOfFrame {
  int FrameNumber = -1;
  DateTime Utc;
  DateTime Local;

  const TimeOfFrame& Refresh() {
    if (FrameNumber == Clock::GetFrameCount()) return *this;
    FrameNumber = Clock::GetFrameCount();
    Utc = Clock::GetUtcNow();
    Local = Utc + Clock::GetLocalOffset(Utc);
    return *this;
  }
} timeOfFrame;

}  // namespace

int64_t TimeUtils::GetCurrentTimeMillis() { return Clock::GetUtcNow().ToUnixMilliseconds(); }

DateTime TimeUtils::GetUtcNow() { return timeOfFrame.Refresh().Utc; }

DateTime TimeUtils::GetNow() { return timeOfFrame.Refresh().Local; }

void TimeUtils::ResetEngineFrameNumber() { timeOfFrame.FrameNumber = -1; }

ON_RESET(Engine, &TimeUtils::ResetEngineFrameNumber)

}  // namespace Corvane::Enterprise
