#pragma once

#include <functional>

#include "engine/core/DateTime.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A session is a stretch of use without a pause of more than three minutes.
class IAppSession {
 public:
  using NewSessionAction = std::function<void(int sessionId)>;

  virtual ~IAppSession() = default;

  /// The first run after the install is session 0.
  virtual int GetSessionId() const = 0;
  /// Starts at 0 on every UTC day.
  virtual int GetSessionIdForCurrentDate() const = 0;
  /// Foreground time.
  virtual TimeSpan GetCurrentSessionRunningDuration() const = 0;

  /// Calls the action at every new session, and at once if this run began with one. It is never taken off.
  virtual void RegisterAndTriggerOnNewSessionEvent(NewSessionAction action) = 0;
};

}  // namespace Corvane::Enterprise
