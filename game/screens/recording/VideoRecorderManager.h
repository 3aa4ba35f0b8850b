#pragma once

#include <filesystem>

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/states/SceneStateMachine.h"

namespace Engine {
class AudioListener;
class Camera;
class Image;
class Label;
}  // namespace Engine

namespace Corvane::World {

class BaseState;
class ButtonUI;
class IStopButtonLocatorProvider;
class ScreenRecorder;
class TimelineDirector;

ENUM(VideoRecorderState, Idle, Countdown, Recording);

/// Films the play: counts down, shows the stop button over every screen, follows the child from screen to screen, and
/// at the end opens the film for saving and sharing.
class VideoRecorderManager : public Component {
 public:
  static constexpr uintmax_t MinBytesAvailableForRecording = 30'000'000;

  Event<> OnRecordingStarted;
  Event<> OnRecordingStopped;
  Event<> OnCountdownStarted;
  Event<> OnCountdownStopped;

  /// None until start-up has published it.
  static Ref<VideoRecorderManager> Instance() { return _instance; }
  static void SetInstance(Ref<VideoRecorderManager> instance) { _instance = instance; }

  void Initialize();

  /// Empties the folder in which a film lies until it is saved or thrown away.
  bool TrySetupTempRecordingFolder();
  bool HasEnoughSpaceForRecording() const;
  /// Both throw InvalidOperationError while it records.
  void StartCountdown();
  void StopCountdown();
  /// Ends the countdown or the recording, whichever runs.
  void HandleStopButtonClicked();

  bool IsRecording() const { return _state == VideoRecorderState::Recording; }
  bool IsCountingDown() const { return _state == VideoRecorderState::Countdown; }
  Vector2 GetStopButtonScreenPosition() const;
  bool HasStopButtonLocatorBehaviour() const { return FindStopButtonLocatorProvider(); }

 protected:
  void LateUpdate() override;
  void ApplicationPaused(bool isPaused) override;
  void ApplicationFocused(bool isFocused) override;

 private:
  void UpdateStateChange(Shared<LayerState> layerState, Shared<SceneStateMachine::State> state);
  void HandleStateChange(Ref<BaseState> screen);
  Ref<Camera> GetCameraToRecord() const;
  IStopButtonLocatorProvider* FindStopButtonLocatorProvider() const;
  void UpdateStopButtonPosition();
  void MoveStopButton(float share);
  void HideStopButton();

  void StartRecording(Ref<Camera> camera);
  double GetSecondsRecorded() const;
  void StopIfRecording(const Text& screenId, const char* stopType);
  void HandleRecorderError(int errorCode, std::string reason);
  void EndWith(uint32_t dialogId, Shared<StateData> data);
  void TryOpenWaitingDialog();
  void SetState(VideoRecorderState state);

  static inline Ref<VideoRecorderManager> _instance;

  Ref<Camera> _uiCamera;
  Ref<ScreenRecorder> _videoRecorder;
  Ref<ButtonUI> _stopButton;
  Ref<SceneObject> _recordingTimerRoot;
  Ref<Transform> _stopButtonTransform;
  Ref<Image> _blinkerImage;
  float _blinkDuration = 1;  // seconds, like the longest recording
  Ref<TimelineDirector> _showStopButton;
  Ref<TimelineDirector> _hideStopButton;
  Ref<TimelineDirector> _countdownDirector;
  Ref<Image> _timerFillImage;
  Ref<Label> _timerText;
  float _maxRecordTime = 60;

  VideoRecorderState _state = VideoRecorderState::Idle;
  Ref<BaseState> _currentState;  // the last screen that can be filmed
  Ref<AudioListener> _audioListener;
  Ref<BaseState> _lastStateSceneComponent;
  std::optional<std::pair<uint32_t, Shared<StateData>>> _waitingDialog;  // of the last film, until a screen can open it
  std::optional<float> _stopButtonGoalX;
  double _startRecordTime = 0;  // real time
  Text _currentSceneId;
  Text _currentStateName;
  std::filesystem::path _tempFileFolderPath;
  std::vector<Connection> _connections;

  FIELDS(Component, _uiCamera, _videoRecorder, _stopButton, _recordingTimerRoot, _stopButtonTransform, _blinkerImage,
         _blinkDuration, _showStopButton, _hideStopButton, _countdownDirector, _timerFillImage, _timerText,
         _maxRecordTime)
};

}  // namespace Corvane::World
