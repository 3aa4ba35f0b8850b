/*
 * Holds one clock reading per frame and converts between instants and Unix milliseconds. GetUtcNow
 * and GetNow share that reading, while GetCurrentTimeMillis and IsOver ask the clock directly and
 * may be a little ahead of it.
 */
#include "game/platform/util/TimeUtils.h"

#include "engine/core/Clock.h"
#include "engine/core/Errors.h"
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
    // The offset is that of this very instant, since it can change with daylight saving time.
    Local = Utc + Clock::GetLocalOffset(Utc);
    return *this;
  }
} timeOfFrame;

[[noreturn]] void ThrowOutsideCalendar() { throw OutOfRangeError("The time is outside the years 1 to 9999."); }

}  // namespace

int64_t TimeUtils::GetCurrentTimeMillis() { return Clock::GetUtcNow().ToUnixMilliseconds(); }

DateTime TimeUtils::GetUtcNow() { return timeOfFrame.Refresh().Utc; }

DateTime TimeUtils::GetNow() { return timeOfFrame.Refresh().Local; }

bool TimeUtils::IsOver(DateTime end, TimeSpan length) {
  const TimeSpan left = end - Clock::GetUtcNow();
  // For a length of 60 seconds, 10 left means still waiting, 90 left means over.
  return left <= TimeSpan::Zero() || left > length;
}

void TimeUtils::ResetEngineFrameNumber() { timeOfFrame.FrameNumber = -1; }

int64_t TimeUtils::ToTimeMillis(DateTime dateTime) {
  if (dateTime.GetKind() != DateTimeKind::Local) return dateTime.ToUnixMilliseconds();

  // The conversion stops at the calendar's ends without a word.
  const DateTime utc = dateTime.ToUniversalTime();
  const bool isAtEnd = utc == DateTime::MinValue() || utc == DateTime::MaxValue();
  // A true conversion differs by exactly the local offset. At one hour ahead, 00:30 on the first
  // day is cut to 00:00, a difference of 30 minutes, and throws.
  if (isAtEnd && dateTime - utc != Clock::GetLocalOffset(utc)) ThrowOutsideCalendar();
  return utc.ToUnixMilliseconds();
}

DateTime TimeUtils::ToDateTime(int64_t timeMillis) {
  if (timeMillis < ToTimeMillis(DateTime::MinValue()) || timeMillis > ToTimeMillis(DateTime::MaxValue())) {
    ThrowOutsideCalendar();
  }
  return DateTime::FromUnixMilliseconds(timeMillis);
}

ON_RESET(Engine, &TimeUtils::ResetEngineFrameNumber)

}  // namespace Corvane::Enterprise
