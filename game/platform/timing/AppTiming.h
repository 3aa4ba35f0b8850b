#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/timing/IAppTiming.h"

namespace Corvane::Enterprise {

/// Keeps the first start, the last update, the active days and the running times in the preferences. All instants
/// are UTC. It listens to pause and resume, and so must live as long as the process.
class AppTiming : public IAppTiming, public SharedObject {
 public:
  // The running times that it keeps by itself.
  static constexpr const char* SinceFirstStartId = "!firstStart";
  static constexpr const char* SinceAppUpdateId = "!appUpdate";
  static constexpr const char* SinceStartId = "!start";

  explicit AppTiming(Shared<IPreferences> preferences);
  AppTiming(const AppTiming&) = delete;

  int GetActiveDaysSinceInstall() const override { return _activeDaysSinceInstall; }
  bool IsFirstStart() const override { return _isFirstStart; }
  DateTime GetFirstStartTime() const { return _firstStartTime; }
  /// When this version first ran.
  DateTime GetAppUpdateTime() const { return _appUpdateTime; }
  DateTime GetResumeTime() const { return _resumeTime; }
  DateTime GetPauseTime() const { return _pauseTime; }

  TimeSpan GetFirstStartRunningDuration() const override { return GetRunningTime(SinceFirstStartId); }
  TimeSpan GetActiveDuration() const override { return _activeDuration + GetResumeDuration(); }
  TimeSpan GetResumeDuration() const { return GetForegroundTimeSince(_resumeTime); }

  /// An id that was never reset counts from the first start.
  TimeSpan GetRunningTime(const std::string& timeId) const;
  TimeSpan GetRunningTime(const std::string& timeId, TimeSpan fallbackTime) const override;
  TimeSpan GetRunningTime(const std::string& timeId, TimeSpan fallbackTime,
                          bool addFirstStartRunningDurationToFallbackTime) const;
  TimeSpan ResetRunningTime(const std::string& timeId) override;
  TimeSpan ResetRunningTime(const std::string& timeId, TimeSpan time);

  void CheckAndUpdateActiveDays() override;

 private:
  void LoadFirstStart(DateTime now);
  void DetectAppUpdate();

  /// Now, or the beginning of the pause: frames go on while an ad covers the game.
  DateTime GetLastForegroundTime() const;
  /// Never less than nothing, for the device's clock may have been set back.
  TimeSpan GetForegroundTimeSince(DateTime instant) const;
  void LoadRunningTimes();
  void SaveRunningTimes();
  void UpdateAllRunningTimes();

  void OnPause();
  void OnResume();

  Shared<IPreferences> _preferences;
  OrderedMap<std::string, TimeSpan> _idRunningTimes;
  DateTime _lastRunningTimesUpdateRunningTime;  // they are counted up to this instant
  int _activeDaysSinceInstall = 0;
  bool _isFirstStart = false;
  bool _isPaused = false;
  DateTime _firstStartTime;
  DateTime _appUpdateTime;
  DateTime _resumeTime;
  DateTime _pauseTime;
  TimeSpan _activeDuration;  // up to _resumeTime
};

}  // namespace Corvane::Enterprise
