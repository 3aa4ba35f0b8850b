#pragma once

#include <cstdint>

#include "engine/core/DateTime.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The time of day, read once a frame so that all its readers agree; and Unix milliseconds.
class TimeUtils {
 public:
  /// Asks the clock anew, on any thread.
  static int64_t GetCurrentTimeMillis();

  static DateTime GetUtcNow();
  /// What the clock on the wall shows, but tagged as UTC: ToTimeMillis of it is not the present instant.
  static DateTime GetNow();
  /// Whether a wait is over, by the instant at which it ends and how long it lasts. One with more time left than that
  /// began while the clock was ahead, and is over too.
  static bool IsOver(DateTime end, TimeSpan length);
  /// The next reader asks the clock again, also within this frame.
  static void ResetEngineFrameNumber();

  /// Both throw OutOfRangeError for an instant outside the years 1 to 9999.
  static int64_t ToTimeMillis(DateTime dateTime);
  static DateTime ToDateTime(int64_t timeMillis);
};

class TimeSpanExtension {
 public:
  /// Stops at the largest and the smallest time span.
  static TimeSpan AddSafely(TimeSpan a, TimeSpan b) { return a + b; }
};

}  // namespace Corvane::Enterprise
