#pragma once

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/timing/IAppSession.h"
#include "game/platform/timing/IAppTiming.h"

namespace Corvane::Enterprise {

class BigQueryManager;

/// Numbers the sessions and keeps them in the preferences. All instants are UTC. It listens to pause and resume, and
/// so must live as long as the process.
class AppSession : public IAppSession, public SharedObject {
 public:
  /// The longest pause that continues a session.
  static constexpr TimeSpan SessionResetPauseDuration = TimeSpan::FromMinutes(3);

  /// With the running time of the session that ended; before the registered actions.
  Event<TimeSpan> OnNewSession;

  /// Posts events at once, so it is made after the analytics manager.
  AppSession(Shared<IAppTiming> appTiming, Shared<IPreferences> preferences,
             const Shared<BigQueryManager>& bigQueryManager);
  AppSession(const AppSession&) = delete;

  int GetSessionId() const override { return _sessionId; }
  int GetSessionIdForCurrentDate() const override { return _sessionIdForCurrentDate; }
  TimeSpan GetCurrentSessionRunningDuration() const override;
  void RegisterAndTriggerOnNewSessionEvent(NewSessionAction action) override;

  DateTime GetStartTime() const { return _startTime; }
  DateTime GetPreviousSessionStartTime() const { return _previousSessionStartTime; }
  DateTime GetPauseTime() const { return _pauseTime; }
  DateTime GetLastActiveTime() const { return _pauseTime; }
  /// Of the pause before this session.
  TimeSpan GetPauseDuration() const { return _pauseDuration; }
  /// Foreground time.
  TimeSpan GetPreviousSessionDuration() const { return _previousSessionDuration; }
  /// From its start to its last pause, the short pauses included.
  TimeSpan GetDeprecatedPreviousSessionDuration() const { return _deprecatedPreviousSessionDuration; }
  Shared<IAppTiming> GetAppTiming() const { return _appTiming; }
  Shared<IPreferences> GetPreferences() const { return _preferences; }

  /// For the developer menu.
  void DbgForceNewSession(bool fireEvent);

 private:
  /// True when it has opened a new session.
  bool StartOrResume();
  void CheckForNewDay();
  void OpenNewSession(DateTime endOfPreviousSession);
  void SetSessionId(int sessionId);
  void SaveSession();
  void FireNewSessionEvent();
  void OnPause();

  Shared<IAppTiming> _appTiming;
  Shared<IPreferences> _preferences;
  Event<int> _newSessionActions;
  bool _newSessionOnStart = false;
  bool _dailySessionIdCountReset = false;

  int _sessionId = 0;
  int _sessionIdForCurrentDate = 0;
  DateTime _startTime;
  DateTime _previousSessionStartTime;
  DateTime _pauseTime;
  TimeSpan _pauseDuration;
  TimeSpan _previousSessionDuration;
  TimeSpan _deprecatedPreviousSessionDuration;
};

}  // namespace Corvane::Enterprise
