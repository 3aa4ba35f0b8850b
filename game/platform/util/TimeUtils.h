#pragma once

#include <cstdint>

#include "engine/core/DateTime.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The time of day, read once a frame so that all its readers agree; and Unix milliseconds.
class TimeUtils {
 public:
  /// Asks the clock anew, on any thread.
  static int64_t GetCurrentTimeMillis();

  static DateTime GetUtcNow();
  /// What the clock on the wall shows, but tagged as UTC: its Unix milliseconds are not the present instant.
  static DateTime GetNow();
  /// The next reader asks the clock again, also within this frame.
  static void ResetEngineFrameNumber();
};

}  // namespace Corvane::Enterprise
