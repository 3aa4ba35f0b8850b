#pragma once

#include "game/analytics/performance/StateMetricsMonitor.h"

namespace Corvane::Enterprise {

class BigQueryManager;
class DeviceManager;
class IAppTiming;
class IPreferences;

/// Measures how well the game runs on this device: the start, each screen's load, its frames and its memory. It always
/// measures; nothing is sent unless the remote configuration asks for the group "performance".
class PerformanceTracker : public SharedObject {
 public:
  /// The time of the start runs from here.
  PerformanceTracker(Shared<IAppTiming> appTiming, const Shared<BigQueryManager>& bqManager,
                     Shared<DeviceManager> deviceInfoManager, Shared<IPreferences> preferences,
                     Shared<IPerformanceTrackerAppInfoProvider> appInfoProvider);

  void InitAppLoadingTimer();
  /// Pauses don't count.
  void TrackAppFinishedLoad(const Text& screenName);
  /// In seconds.
  void TrackScreenTransition(const Text& toScreenName, double duration);

  void ScreenWillChange(const Text& toScreenName, int screenLayerIndex);
  /// The name is absent for a layer that shows nothing now.
  void ScreenDidChange(const Text& toScreenName, int screenLayerIndex);

 private:
  /// The frame after a resume is as long as the pause was, and is left out.
  enum class RunningState { Running, Paused, Resuming };

  static constexpr const char* DeviceInfoSentKey = "performancetracker.DeviceInfoSent";

  void OnUpdate();
  void SendDeviceInfoEventIfNeeded();

  Shared<IAppTiming> _appTiming;
  Shared<DeviceManager> _deviceInfoManager;
  Shared<IPreferences> _preferences;
  PerformanceEventSender _performanceSender;
  StateMetricsMonitor _stateMetricsMonitor;
  RunningState _runningState = RunningState::Running;
  bool _appLoadingTimerRunning = false;
  float _appLoadingTimer = 0;
  double _lastUpdateTime = 0;  // the real time up to which that has counted
};

}  // namespace Corvane::Enterprise
