/*
 * Counts foreground time under ids and keeps the counts, the first start, the active days and the
 * last update between runs. The map of running times is exact at one shared instant,
 * _lastRunningTimesUpdateRunningTime; GetRunningTime adds the foreground time since then, and
 * ResetRunningTime first brings all entries up to date. OnPause closes the counts and saves them,
 * and OnResume moves the instant past the pause, which is thus left out.
 */
#include "game/platform/timing/AppTiming.h"

#include <algorithm>

#include "engine/json/Json.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/util/TimeUtils.h"

namespace Corvane::Enterprise {
namespace {

struct TimingKey {
  static constexpr const char* FirstStart = "GameState.FirstStartDateTime";
  static constexpr const char* AppUpdateTime = "AppTiming.AppUpdateTime";
  static constexpr const char* LastAppVersion = "AppTiming.LastAppVersion";
  static constexpr const char* PauseTime = "AppTiming.PauseTime";
  static constexpr const char* ActiveDuration = "AppTiming.ActiveDuration";
  static constexpr const char* RunningTimes = "AppTiming.RunningTimes";
  static constexpr const char* ActiveDays = "AppTiming.ActiveDaysSinceInstall";
  static constexpr const char* LastActiveDay = "AppTiming.LastActiveDayTimePrefKey";

  // Keys of other classes, which are read where an older version has stored none of the above.
  static constexpr const char* SessionPauseTime = "AppSession.PauseTime";
  static constexpr const char* TimeSpentInApp = "AdManager.TimeSpentInApp";
};

}  // namespace

AppTiming::AppTiming(Shared<IPreferences> preferences) : _preferences(std::move(preferences)) {
  const DateTime now = TimeUtils::GetUtcNow();
  LoadFirstStart(now);
  _appUpdateTime = _preferences->GetDateTime(TimingKey::AppUpdateTime, now);
  _resumeTime = now;
  _activeDuration = _preferences->GetTimespan(TimingKey::ActiveDuration, TimeSpan::Zero());
  _pauseTime = _preferences->GetDateTime(TimingKey::PauseTime, DateTime::MinValue());
  if (_pauseTime == DateTime::MinValue()) _pauseTime = _preferences->GetDateTime(TimingKey::SessionPauseTime, now);

  // Set before the resets below, which count from it; the time between two runs is thus left out.
  _lastRunningTimesUpdateRunningTime = now;
  // Loading comes before the resets, because a reset saves the whole map and would replace the
  // stored counts.
  LoadRunningTimes();
  _activeDaysSinceInstall = _preferences->GetInt(TimingKey::ActiveDays, 0);
  CheckAndUpdateActiveDays();
  ResetRunningTime(SinceStartId);
  // The ticks under TimeSpentInApp, or zero, become the starting value; an id already in the map
  // keeps its count.
  if (!_idRunningTimes.ContainsKey(SinceFirstStartId)) {
    ResetRunningTime(SinceFirstStartId, TimeSpan(_preferences->GetLong(TimingKey::TimeSpentInApp, 0)));
  }
  DetectAppUpdate();

  LifecycleEventHandler::RegisterOnPause(this, &AppTiming::OnPause);
  LifecycleEventHandler::RegisterOnResume(this, &AppTiming::OnResume);
}

void AppTiming::LoadFirstStart(DateTime now) {
  _firstStartTime = _preferences->GetDateTime(TimingKey::FirstStart, DateTime::MinValue());
  // MinValue stands for a missing key, so this is true until a first start has been stored.
  _isFirstStart = _firstStartTime == DateTime::MinValue();
  if (!_isFirstStart) return;

  _firstStartTime = now;
  _preferences->Set(TimingKey::FirstStart, now);
  _preferences->Save();
}

void AppTiming::DetectAppUpdate() {
  const Text version = AppPlugin::GetAppVersion();
  // A first run has no stored version and so goes on as if the app had been updated.
  if (_preferences->GetString(TimingKey::LastAppVersion, nullptr) == version) return;

  _appUpdateTime = TimeUtils::GetUtcNow();
  ResetRunningTime(SinceAppUpdateId);
  _preferences->Set(TimingKey::AppUpdateTime, _appUpdateTime);
  _preferences->Set(TimingKey::LastAppVersion, version);
}

void AppTiming::CheckAndUpdateActiveDays() {
  const DateTime now = TimeUtils::GetUtcNow();
  // The UTC dates need only differ. Starts on the 1st, again on the 1st and on the 3rd make two
  // active days.
  if (_preferences->GetDateTime(TimingKey::LastActiveDay, DateTime::MinValue()).GetDate() == now.GetDate()) return;

  _preferences->Set(TimingKey::ActiveDays, ++_activeDaysSinceInstall);
  _preferences->Set(TimingKey::LastActiveDay, now);
}

DateTime AppTiming::GetLastForegroundTime() const { return _isPaused ? _pauseTime : TimeUtils::GetUtcNow(); }

TimeSpan AppTiming::GetForegroundTimeSince(DateTime instant) const {
  return std::max(GetLastForegroundTime() - instant, TimeSpan::Zero());
}

TimeSpan AppTiming::GetRunningTime(const std::string& timeId) const {
  return GetRunningTime(timeId, TimeSpan::Zero(), true);
}

TimeSpan AppTiming::GetRunningTime(const std::string& timeId, TimeSpan fallbackTime) const {
  return GetRunningTime(timeId, fallbackTime, false);
}

TimeSpan AppTiming::GetRunningTime(const std::string& timeId, TimeSpan fallbackTime,
                                   bool addFirstStartRunningDurationToFallbackTime) const {
  std::optional<TimeSpan> counted = _idRunningTimes.TryGet(timeId);
  // The fallback is returned bare, with no foreground time added, so an unknown id doesn't grow
  // until it is reset.
  if (!counted && !addFirstStartRunningDurationToFallbackTime) return fallbackTime;
  if (!counted) counted = fallbackTime + _idRunningTimes.GetOrDefault(SinceFirstStartId);
  // A count of 10 minutes, last brought up to date at 12:00, reads as 15 at 12:05.
  return *counted + GetForegroundTimeSince(_lastRunningTimesUpdateRunningTime);
}

TimeSpan AppTiming::ResetRunningTime(const std::string& timeId) { return ResetRunningTime(timeId, TimeSpan::Zero()); }

TimeSpan AppTiming::ResetRunningTime(const std::string& timeId, TimeSpan time) {
  // All ids share one instant. Were it left at 12:00, an id set to zero at 12:05 would at once
  // read as five minutes.
  UpdateAllRunningTimes();
  const TimeSpan before = GetRunningTime(timeId);
  _idRunningTimes.Set(timeId, time);
  SaveRunningTimes();
  return before;
}

void AppTiming::UpdateAllRunningTimes() {
  // The instant moves only after the loop, since each GetRunningTime still adds the time since the
  // old one.
  for (auto& [id, time] : _idRunningTimes) time = GetRunningTime(id);
  _lastRunningTimesUpdateRunningTime = GetLastForegroundTime();
}

void AppTiming::LoadRunningTimes() {
  const Text json = _preferences->GetString(TimingKey::RunningTimes, nullptr);
  if (auto stored = TryFromJson<decltype(_idRunningTimes)>(json.OrEmpty())) _idRunningTimes = stored;
}

void AppTiming::SaveRunningTimes() { _preferences->Set(TimingKey::RunningTimes, Text(ToJson(_idRunningTimes))); }

void AppTiming::OnPause() {
  // With this flag GetLastForegroundTime returns _pauseTime, so the sums below all end at that
  // instant.
  _isPaused = true;
  _pauseTime = TimeUtils::GetUtcNow();
  _preferences->Set(TimingKey::PauseTime, _pauseTime);

  _activeDuration = GetActiveDuration();
  // With 20 minutes stored and 5 since the resume, _activeDuration is now 25. Moving _resumeTime
  // keeps those 5 from being added again during the pause.
  _resumeTime = _pauseTime;
  _preferences->Set(TimingKey::ActiveDuration, _activeDuration);

  UpdateAllRunningTimes();
  SaveRunningTimes();
}

void AppTiming::OnResume() {
  // Unless a frame has run since the pause, the frame's clock still shows that instant.
  TimeUtils::ResetEngineFrameNumber();
  _isPaused = false;
  _resumeTime = TimeUtils::GetUtcNow();
  // The counts were closed at the pause; going on from now leaves the pause out.
  _lastRunningTimesUpdateRunningTime = _resumeTime;
}

}  // namespace Corvane::Enterprise
