/*
 * Times the start of the game, passes screen changes on to the monitor and sends the device info
 * once. OnUpdate feeds the same unscaled frame time to the loading timer and to the monitor,
 * unless the game is paused or has just resumed. The pause and resume callbacks only set
 * _runningState; OnUpdate acts on it. Times come in as seconds and leave as whole milliseconds.
 */
#include "game/analytics/performance/PerformanceTracker.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "game/platform/events/BigQueryManager.h"
#include "game/platform/hardware/DeviceManager.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/timing/IAppTiming.h"

namespace Corvane::Enterprise {

PerformanceTracker::PerformanceTracker(Shared<IAppTiming> appTiming, const Shared<BigQueryManager>& bqManager,
                                       Shared<DeviceManager> deviceInfoManager, Shared<IPreferences> preferences,
                                       Shared<IPerformanceTrackerAppInfoProvider> appInfoProvider)
    : _appTiming(std::move(appTiming)),
      _deviceInfoManager(std::move(deviceInfoManager)),
      _preferences(std::move(preferences)),
      _performanceSender(std::move(appInfoProvider)),
      _stateMetricsMonitor(_performanceSender) {
  LifecycleEventHandler::RegisterOnUpdate(this, &PerformanceTracker::OnUpdate);
  LifecycleEventHandler::RegisterOnPause(this, [this] { _runningState = RunningState::Paused; });
  LifecycleEventHandler::RegisterOnResume(this, [this] { _runningState = RunningState::Resuming; });
  // The groups may change after the constructor has run, so each change tries again; the call
  // below covers a group that is enabled already.
  bqManager->OnActiveGroupsChanged.Add(this, &PerformanceTracker::SendDeviceInfoEventIfNeeded).Keep();

  InitAppLoadingTimer();
  SendDeviceInfoEventIfNeeded();
}

void PerformanceTracker::InitAppLoadingTimer() {
  _appLoadingTimerRunning = true;
  _appLoadingTimer = 0;
  // Needed when loading ends before the first update: the time is then counted from here.
  _lastUpdateTime = Clock::GetRealTime();
}

void PerformanceTracker::OnUpdate() {
  // Taken even while paused or resuming, so that TrackAppFinishedLoad adds only the time since the
  // latest update and not the pause.
  if (_appLoadingTimerRunning) _lastUpdateTime = Clock::GetRealTime();
  if (_runningState != RunningState::Running) {
    if (_runningState == RunningState::Resuming) _runningState = RunningState::Running;
    return;
  }

  if (_appLoadingTimerRunning) _appLoadingTimer += Clock::GetUnscaledDeltaTime();
  _stateMetricsMonitor.Update(Clock::GetUnscaledDeltaTime());
}

void PerformanceTracker::TrackAppFinishedLoad(const Text& screenName) {
  // The summed frames stop at the last update, so the time since then is added. With 2.5 s summed
  // and 0.0125 s since, 2512 ms are sent.
  const float seconds = _appLoadingTimer + static_cast<float>(Clock::GetRealTime() - _lastUpdateTime);
  _performanceSender.AddAppLoadingEvent(screenName, {std::trunc(seconds * 1000)}, _appTiming->IsFirstStart());
  _appLoadingTimerRunning = false;
}

void PerformanceTracker::TrackScreenTransition(const Text& toScreenName, double duration) {
  _performanceSender.AddTransitionEvent(toScreenName, {static_cast<float>(std::trunc(duration * 1000))});
}

void PerformanceTracker::ScreenWillChange(const Text& toScreenName, int screenLayerIndex) {
  _stateMetricsMonitor.ScreenWillChange(toScreenName, screenLayerIndex);
}

void PerformanceTracker::ScreenDidChange(const Text& toScreenName, int screenLayerIndex) {
  _stateMetricsMonitor.ScreenDidChange(toScreenName, screenLayerIndex);
}

void PerformanceTracker::SendDeviceInfoEventIfNeeded() {
  // With the group off the flag stays unset, so a later change of the groups can still send the
  // event.
  if (_preferences->GetBool(DeviceInfoSentKey, false) || !PerformanceEventSender::IsPerformanceGroupEnabled()) return;

  PerformanceEventSender::AddDeviceInfoEvent(*_deviceInfoManager->GetDeviceInfo());
  _preferences->Set(DeviceInfoSentKey, true);
  _preferences->Save();
}

}  // namespace Corvane::Enterprise
