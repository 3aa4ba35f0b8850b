#pragma once

#include <array>
#include <optional>

#include "engine/scene/Component.h"
#include "game/states/SceneStateMachine.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

class BaseState;

/// Posts the events of one screen, from the end of its entry to its exit.
class IScreenStateTracker : public SharedObject {
 public:
  virtual ~IScreenStateTracker() = default;

  virtual Ref<BaseState> GetState() const = 0;
  virtual void OnUpdate() {}
  virtual void Enable() {}
  virtual void Disable() {}
};

/// Posts an event whenever another screen comes to the front, and tells the crash reporter.
class ScreenEnterTracker : public SharedObject {
 public:
  explicit ScreenEnterTracker(Ref<StateMachineManager> stateMachine);

  /// Time in a pause doesn't count, except behind one of the phone's dialogs.
  void OnApplicationPause();
  void OnApplicationResume();

  /// Of a location's or the world map's payload, or none.
  static Text GetMapId(Shared<StateData> stateData);

 private:
  void OnWaterfallStateChange(Shared<LayerState> previousLayer, Shared<LayerState> currentLayer,
                              Shared<SceneStateMachine::State> previousState,
                              Shared<SceneStateMachine::State> currentState, Shared<StateData> stateData);

  double _startTime;  // real time, moved on by pauses
  std::optional<double> _pauseTime;
  int _frameCounter;
  Shared<LayerState> _currentHighestLayer;
};

/// Gives the screens that have one a tracker of their own.
class ScreenStateTracker : public SharedObject {
 public:
  explicit ScreenStateTracker(Ref<StateMachineManager> stateMachine);

  void OnUpdate();

 private:
  static Shared<IScreenStateTracker> GetScreenStateTracker(Ref<BaseState> screen);
  void OnAfterStateEnter(Shared<LayerState> layerState, Shared<SceneStateMachine::State>);
  void OnAfterStateExit(Shared<LayerState> layerState, Shared<SceneStateMachine::State>);

  List<Shared<IScreenStateTracker>> _currentScreenStateTrackers;
};

/// Keeps the frame rates of the last half minute in the crash report.
class FpsTracker {
 public:
  static constexpr int HistoryLength = 30;
  static constexpr float ReportCooldown = 1;  // seconds a sample

  void OnUpdate();

 private:
  void ReportFPS() const;

  std::array<int, HistoryLength> _fpsQueue{};
  int _queueStart = 0;  // the oldest sample, and the next one's place
  float _timer = 0;
  int _frameCount = 0;
};

/// Makes the trackers once the managers are ready, and keeps them for the rest of the run.
class AnalyticsTrackerSystem : public Component {
 public:
  static void PostApplicationLoadingTimeEvent();
  /// Whether each place that a pack unlocks is free, purchased or locked.
  void SendSceneStateEvent();

 protected:
  void Created() override { StopWith(this, Initialize()); }
  void Update() override;
  void ApplicationPaused(bool isPaused) override;

 private:
  Task<> Initialize();

  Shared<ScreenEnterTracker> _screenEnterTracker;
  Shared<ScreenStateTracker> _screenStateTracker;
  FpsTracker _fpsTracker;
  bool _isInitialized = false;

  FIELDS(Component)
};

}  // namespace Corvane::World
