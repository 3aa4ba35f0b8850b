/*
 * Decides at start and at each resume, by the length of the pause, whether the last session goes
 * on or a new one begins. StartOrResume settles the day first; OpenNewSession then measures the
 * old session, moves the instants on, saves them and posts the analytics event, and listeners are
 * told last. OnPause stores the instant that the next decision is measured from, even in another
 * run.
 */
#include "game/platform/timing/AppSession.h"

#include "game/platform/events/BigQueryEventBuilder.h"
#include "game/platform/events/ServiceEvents.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/util/TimeUtils.h"

namespace Corvane::Enterprise {
namespace {

struct SessionKey {
  static constexpr const char* StartTime = "AppSession.StartTime";
  static constexpr const char* PreviousStartTime = "AppSession.PreviousStartTime";
  // AppTiming reads this key as well, so the two literals must stay equal.
  static constexpr const char* PauseTime = "AppSession.PauseTime";
  static constexpr const char* Id = "AppSession.SessionId";
  static constexpr const char* IdForCurrentDay = "AppSession.SessionIdForCurrentDay";
};

constexpr const char* SessionRunningTimeId = "AppSession.session";

}  // namespace

AppSession::AppSession(Shared<IAppTiming> appTiming, Shared<IPreferences> preferences, const Shared<BigQueryManager>&)
    : _appTiming(std::move(appTiming)), _preferences(std::move(preferences)) {
  const DateTime now = TimeUtils::GetUtcNow();
  _startTime = _preferences->GetDateTime(SessionKey::StartTime, now);
  _previousSessionStartTime = _preferences->GetDateTime(SessionKey::PreviousStartTime, DateTime::MinValue());
  // With nothing stored the pause counts as beginning now, so a first run carries on with session
  // 0 instead of opening one.
  _pauseTime = _preferences->GetDateTime(SessionKey::PauseTime, now);
  SetSessionId(_preferences->GetInt(SessionKey::Id, 0));
  _sessionIdForCurrentDate = _preferences->GetInt(SessionKey::IdForCurrentDay, 0);
  // An id that was never reset reads as zero and stays there; the reset starts its count.
  if (GetCurrentSessionRunningDuration() == TimeSpan::Zero()) _appTiming->ResetRunningTime(SessionRunningTimeId);

  LifecycleEventHandler::RegisterOnResume(this, &AppSession::StartOrResume);
  LifecycleEventHandler::RegisterOnPause(this, &AppSession::OnPause);

  if (_appTiming->IsFirstStart()) SessionNewSessionFirstRun::Create(0).Post();
  _newSessionOnStart = StartOrResume();
}

TimeSpan AppSession::GetCurrentSessionRunningDuration() const {
  return _appTiming->GetRunningTime(SessionRunningTimeId, TimeSpan::Zero());
}

void AppSession::RegisterAndTriggerOnNewSessionEvent(NewSessionAction action) {
  if (!action) return;
  // The constructor opens its session before an action can be registered, so the action is called
  // here instead.
  if (_newSessionOnStart) action(_sessionId);
  _newSessionActions.Add(std::move(action)).Keep();
}

void AppSession::DbgForceNewSession(bool fireEvent) {
  // A flag left from the last check would keep the daily number from going up.
  _dailySessionIdCountReset = false;
  OpenNewSession(TimeUtils::GetUtcNow());
  if (fireEvent) FireNewSessionEvent();
}

bool AppSession::StartOrResume() {
  CheckForNewDay();
  const DateTime now = TimeUtils::GetUtcNow();
  // After a pause at 12:00 a return at 12:03 continues the session and one at 12:04 opens a new
  // one. A return at 11:59 opens one too, for the pause can't be measured.
  const bool wasClockSetBack = now < _pauseTime;
  if (!wasClockSetBack && now <= _pauseTime + SessionResetPauseDuration) return false;

  OpenNewSession(_pauseTime);
  FireNewSessionEvent();
  return true;
}

void AppSession::CheckForNewDay() {
  // Both dates are UTC. A pause over midnight resets the daily number even if it is too short to
  // end the session.
  _dailySessionIdCountReset = TimeUtils::GetUtcNow().GetDate() > _pauseTime.GetDate();
  if (!_dailySessionIdCountReset) return;

  _sessionIdForCurrentDate = 0;
  _preferences->Set(SessionKey::IdForCurrentDay, 0);
}

void AppSession::OpenNewSession(DateTime endOfPreviousSession) {
  const DateTime now = TimeUtils::GetUtcNow();
  // The old session is measured first, from instants that are overwritten below.
  _deprecatedPreviousSessionDuration = endOfPreviousSession - _startTime;
  _pauseDuration = now - _pauseTime;
  _previousSessionDuration = _appTiming->ResetRunningTime(SessionRunningTimeId);

  _previousSessionStartTime = std::exchange(_startTime, now);
  // Without this a second check would still measure from the old pause and could open another
  // session.
  _pauseTime = now;
  SetSessionId(_sessionId + 1);
  // A session that opens along with a new day keeps the 0 that CheckForNewDay has set.
  if (!_dailySessionIdCountReset) ++_sessionIdForCurrentDate;
  SaveSession();
  _appTiming->CheckAndUpdateActiveDays();

  const auto inMilliseconds = [](TimeSpan span) { return span.GetTicks() / TimeSpan::TicksPerMillisecond; };
  SessionNewSessionConsecutiveRun::Create(inMilliseconds(_deprecatedPreviousSessionDuration), _pauseDuration.GetDays(),
                                          inMilliseconds(_previousSessionDuration))
      .Post();
}

void AppSession::SetSessionId(int sessionId) {
  _sessionId = sessionId;
  BigQueryEventBuilder::SetSessionId(sessionId);
}

void AppSession::SaveSession() {
  _preferences->Set(SessionKey::StartTime, _startTime);
  _preferences->Set(SessionKey::PreviousStartTime, _previousSessionStartTime);
  _preferences->Set(SessionKey::PauseTime, _pauseTime);
  _preferences->Set(SessionKey::Id, _sessionId);
  _preferences->Set(SessionKey::IdForCurrentDay, _sessionIdForCurrentDate);
}

void AppSession::FireNewSessionEvent() {
  OnNewSession.Raise(_previousSessionDuration);
  _newSessionActions.Raise(_sessionId);
}

void AppSession::OnPause() {
  // The first session hasn't been through SaveSession, so its start is stored here.
  _preferences->Set(SessionKey::StartTime, _startTime);
  _pauseTime = TimeUtils::GetUtcNow();
  _preferences->Set(SessionKey::PauseTime, _pauseTime);
}

}  // namespace Corvane::Enterprise
