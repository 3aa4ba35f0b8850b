#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The clocks that outlast a run. They count only while the application is in the foreground.
class IAppTiming {
 public:
  virtual ~IAppTiming() = default;

  /// The UTC days on which it ran; 1 on the first.
  virtual int GetActiveDaysSinceInstall() const = 0;
  /// Throughout the first run after the install.
  virtual bool IsFirstStart() const = 0;
  virtual TimeSpan GetFirstStartRunningDuration() const = 0;
  virtual TimeSpan GetActiveDuration() const = 0;

  /// Since the id was last reset; the fallback, as it is, for an id that never was.
  virtual TimeSpan GetRunningTime(const std::string& timeId, TimeSpan fallbackTime) const = 0;
  /// Returns the time until now; that of a new id counts from the first start.
  virtual TimeSpan ResetRunningTime(const std::string& timeId) = 0;
  /// Counts today as an active day, unless it is counted.
  virtual void CheckAndUpdateActiveDays() = 0;
};

}  // namespace Corvane::Enterprise
