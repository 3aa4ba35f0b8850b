/*
 * Runs a recording through Idle, Countdown and Recording and back to Idle. Initialize connects the
 * events that drive it: the countdown's end starts the film, while the stop button, certain
 * screens, an interstitial or a recorder error end it. Screen changes keep the camera, the
 * listener and the names for analytics up to date. LateUpdate draws the timer, enforces the time
 * limit and moves the stop button. Each ending goes through EndWith, which leaves a dialog waiting
 * until a screen can open it.
 */
#include "game/screens/recording/VideoRecorderManager.h"

#include "engine/audio/AudioListener.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Paths.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/MediaEvents.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameAdManager.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/media/recording/ScreenRecorder.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/dialogs/Notices.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/recording/SaveShareState.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void VideoRecorderManager::Initialize() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Ref<StateMachineManager> machine = managers->GetStateMachineManager();
  // The state is checked again, so a completion that arrives outside Countdown starts nothing.
  _connections.push_back(_countdownDirector->GetPlayer()->Completed.Add(this, [this](const auto&) {
    if (IsCountingDown()) StartRecording(GetCameraToRecord());
  }));
  _connections.push_back(_stopButton->OnClicked.Add(this, &VideoRecorderManager::HandleStopButtonClicked));
  _connections.push_back(machine->OnAfterStateEnter.Add(this, &VideoRecorderManager::UpdateStateChange));
  // Layers without a BaseState are skipped here, because UpdateStateChange would forget the last
  // screen and with it the place of the stop button.
  _connections.push_back(machine->OnWaterfallStateChange.Add(
      this, [this](const auto&, const auto& layerState, const auto&, const auto& state, const auto&) {
        if (BaseState::Of(layerState)) UpdateStateChange(layerState, state);
      }));
  // An interstitial takes the same path as the stop button, and so carries the same stop type in
  // the analytics.
  if (GameAdManager::AreInterstitialsEnabled()) {
    _connections.push_back(managers->GetGamePopUpManager()->OnBeforeInterstitialShow.Add(
        this, &VideoRecorderManager::HandleStopButtonClicked));
  }
  _connections.push_back(_videoRecorder->OnRecorderError.Add(this, &VideoRecorderManager::HandleRecorderError));

  _tempFileFolderPath = Paths::GetPersistent() / "VideoRecordingTempFolder";
  // Clears what an earlier run left behind. A failure can be ignored, since
  // TrySetupTempRecordingFolder removes the folder again and reports the result.
  std::error_code ignored;
  std::filesystem::remove_all(_tempFileFolderPath, ignored);
}

// The removal also matters for the result: create_directories returns false for a folder that
// already exists. Removing a folder that is missing is no error.
bool VideoRecorderManager::TrySetupTempRecordingFolder() {
  std::error_code error;
  std::filesystem::remove_all(_tempFileFolderPath, error);
  return !error && std::filesystem::create_directories(_tempFileFolderPath, error);
}

// The folder must exist, as space fails on a missing path and the answer is then false. Call
// TrySetupTempRecordingFolder first.
bool VideoRecorderManager::HasEnoughSpaceForRecording() const {
  std::error_code error;
  const std::filesystem::space_info space = std::filesystem::space(_tempFileFolderPath, error);
  return !error && space.available >= MinBytesAvailableForRecording;
}

void VideoRecorderManager::StartCountdown() {
  if (IsRecording()) throw InvalidOperationError(Format("Can't start countdown in state: {0}", _state));

  UpdateStopButtonPosition();
  // A share of 1 puts the button on its goal at once, so it appears there instead of gliding in
  // from the last screen's place.
  MoveStopButton(1);
  _recordingTimerRoot->SetActive(false);
  _hideStopButton->Stop();
  _countdownDirector->PlayFromStart();
  _showStopButton->PlayFromStart();
  SetState(VideoRecorderState::Countdown);
  OnCountdownStarted.Raise();
}

void VideoRecorderManager::StopCountdown() {
  if (IsRecording()) throw InvalidOperationError(Format("Can't stop countdown in state: {0}", _state));

  HideStopButton();
  // Nothing has been filmed during a countdown, so the length is 0.
  RecordingStop::Create(0, _currentStateName, "UserAbortCountDown").Post();
  _countdownDirector->Stop();
  SetState(VideoRecorderState::Idle);
  OnCountdownStopped.Raise();
}

void VideoRecorderManager::HandleStopButtonClicked() {
  if (IsCountingDown()) return StopCountdown();
  StopIfRecording(_currentStateName, "UserStopButtonPressed");
}

Vector2 VideoRecorderManager::GetStopButtonScreenPosition() const {
  return _uiCamera->WorldToScreenPoint(_stopButtonTransform->GetPosition());
}

void VideoRecorderManager::LateUpdate() {
  // Asked every frame, because EndWith may have found no screen that was ready for the dialog.
  TryOpenWaitingDialog();
  if (IsRecording()) {
    const double elapsed = GetSecondsRecorded();
    // Dark in the first half of each period and lit in the second: with a duration of 1, it is off
    // at 3.2 seconds and on at 3.7.
    _blinkerImage->SetEnabled(std::fmod(elapsed, _blinkDuration) >= _blinkDuration / 2);
    _timerFillImage->SetFillAmount(elapsed / _maxRecordTime);
    _timerText->SetText(Format("{0:00}", elapsed));
    if (elapsed > _maxRecordTime) StopIfRecording(_currentSceneId, "MaxTimeReached");
  }
  // Tested after the time limit, which may just have ended the film; an idle button needs no
  // following.
  if (_state == VideoRecorderState::Idle) return;

  // A screen is not laid out when it is entered, so its place is asked for again and again.
  UpdateStopButtonPosition();
  // The exponential makes the glide independent of the frame rate. A frame of 1/60 s covers about
  // 28% of the way; two of them cover about 49%, as does one of 1/30 s. Unscaled time keeps it
  // moving when game time is slowed or stopped.
  MoveStopButton(1 - std::exp(-20 * Clock::GetUnscaledDeltaTime()));
}

// Pause and loss of focus may both arrive for one interruption. The second finds no recording and
// does nothing. A countdown isn't ended by either.
void VideoRecorderManager::ApplicationPaused(bool isPaused) {
  if (isPaused) StopIfRecording(_currentStateName, "FocusLost");
}

void VideoRecorderManager::ApplicationFocused(bool isFocused) {
  if (!isFocused) StopIfRecording(_currentStateName, "FocusLost");
}

// Sorts the entered screen into three kinds: those that are filmed become the camera's source,
// those for parents end everything, and the rest leave a recording on the camera it has. The name
// is stored even when the layer has no BaseState, since the stop events report it.
void VideoRecorderManager::UpdateStateChange(Shared<LayerState> layerState, Shared<SceneStateMachine::State> state) {
  const Ref<BaseState> screen = _lastStateSceneComponent = BaseState::Of(layerState);
  _currentStateName = state->GetName();
  if (!screen) return;

  const auto isAnyOf = [&](std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, screen->GetType().GetName()) != names.end();
  };
  if (const Ref<GameplayState> location = screen.As<GameplayState>()) {
    HandleStateChange(screen);
    if (const Shared<GameplaySession> session = location->GetGameplaySession()) _currentSceneId = session->GetMapID();
  } else if (isAnyOf({"WorldMapState", "CharacterSelectorState", "BuilderState", "CharacterTrayState",
                      "CharacterCustomizationState", "DentistMiniGameState", "FacePaintingMiniGameState"})) {
    HandleStateChange(screen);
  } else if (isAnyOf({"IapShopState", "SettingsState", "ParentalGateState"})) {
    // A countdown that ran on would film what is meant for parents.
    if (IsCountingDown()) StopCountdown();
    StopIfRecording(_currentStateName, "InvalidStateEntered");
  } else if (IsCountingDown() && !GetCameraToRecord()) {
    StopCountdown();  // the place has been left for a screen that isn't filmed
  }
}

void VideoRecorderManager::HandleStateChange(Ref<BaseState> screen) {
  // A screen without a listener of its own keeps the previous one, so the sound source isn't lost
  // on the change.
  if (screen->GetMainListener()) _audioListener = screen->GetMainListener();
  _currentState = screen;
  if (IsRecording()) _videoRecorder->ChangeCamera(GetCameraToRecord(), _audioListener);
}

// Takes the last camera of the stack. Null means that no screen to film has been entered or that
// its stack is empty; StartRecording then gives up the countdown.
Ref<Camera> VideoRecorderManager::GetCameraToRecord() const {
  if (!_currentState) return nullptr;
  const ReadOnlyList<Ref<Camera>> cameras = _currentState->GetCameraStack();
  return cameras.IsEmpty() ? nullptr : cameras[cameras.Count() - 1];
}

IStopButtonLocatorProvider* VideoRecorderManager::FindStopButtonLocatorProvider() const {
  return _lastStateSceneComponent ? dynamic_cast<IStopButtonLocatorProvider*>(&*_lastStateSceneComponent) : nullptr;
}

// A screen that offers no place leaves the old goal standing. Only x is taken over, so the button
// keeps its height.
void VideoRecorderManager::UpdateStopButtonPosition() {
  IStopButtonLocatorProvider* provider = FindStopButtonLocatorProvider();
  if (!provider) return;

  provider->SetStopButtonScreenPositionChanged(false);
  _stopButtonGoalX = _uiCamera->ScreenToWorldPoint(provider->GetStopButtonScreenPosition()).x;
}

// Moves by a share of the remaining distance: from 10 towards 20, a share of 0.3 leads to 13.
// Until some screen has given a goal, the button stays where it is.
void VideoRecorderManager::MoveStopButton(float share) {
  if (!_stopButtonGoalX) return;
  Vector3 position = _stopButtonTransform->GetPosition();
  position.x += (*_stopButtonGoalX - position.x) * share;
  _stopButtonTransform->SetPosition(position);
}

void VideoRecorderManager::HideStopButton() {
  _showStopButton->Stop();
  _hideStopButton->PlayFromStart();
}

void VideoRecorderManager::StartRecording(Ref<Camera> camera) {
  if (!camera) {
    CvLog::Report.NotifyException(Error("cameraToRecord is null"));
    return StopCountdown();
  }

  // Raised before it is posted, so the count includes this recording.
  RecordingStart::Create(_currentSceneId, ++Current::UserData()->RecordingStartedCount).Post();
  _recordingTimerRoot->SetActive(true);
  _startRecordTime = Clock::GetRealTime();
  const DateTime now = Clock::GetUtcNow().ToLocalTime();
  // The last part repeats minute and second without padding: at 14:05:09 the name ends in
  // 14_05_09_59.mp4.
  const std::string name = Format("{0:D4}_{1:D2}_{2:D2}_{3:D2}_{4:D2}_{5:D2}_{4}{5}.mp4", now.GetYear(), now.GetMonth(),
                                  now.GetDay(), now.GetHour(), now.GetMinute(), now.GetSecond());
  _videoRecorder->StartRecording(_tempFileFolderPath / name, camera, _audioListener);
  SetState(VideoRecorderState::Recording);
  OnRecordingStarted.Raise();
}

double VideoRecorderManager::GetSecondsRecorded() const { return Clock::GetRealTime() - _startRecordTime; }

// Callers needn't check the state, as nothing happens unless it records. The length is sent in
// milliseconds, 12.5 seconds as 12500, and is posted before the recorder stops, so a film that
// fails to finish is counted too.
void VideoRecorderManager::StopIfRecording(const Text& screenId, const char* stopType) {
  if (!IsRecording()) return;

  RecordingStop::Create(static_cast<int64_t>(GetSecondsRecorded() * 1000), screenId, stopType).Post();
  // If the film can't be finished, HandleRecorderError has been called and shows why.
  if (!_videoRecorder->StopRecording()) return;
  EndWith(SceneSM::Dialog4::SaveShareState, MakeShared<SaveShareStateData>(_videoRecorder->GetLastUsedPath()));
}

void VideoRecorderManager::HandleRecorderError(int errorCode, std::string reason) {
  CvLog::Report.LeaveBreadcrumb("VideoRecorderManager error: " + reason);
  EndWith(SceneSM::Dialog4::VideoErrorPopupState,
          VideoErrorPopupStateData::OfRecording(errorCode == ScreenRecorder::StorageErrorCode));
}

void VideoRecorderManager::EndWith(uint32_t dialogId, Shared<StateData> data) {
  HideStopButton();
  // Set before the event, so that listeners asking IsRecording already get false.
  SetState(VideoRecorderState::Idle);
  OnRecordingStopped.Raise();
  _waitingDialog = {dialogId, std::move(data)};
  TryOpenWaitingDialog();
}

/// A screen on its way out would take the dialog with it.
void VideoRecorderManager::TryOpenWaitingDialog() {
  const Ref<StateMachineManager> machine = ManagerSystem::Instance()->GetStateMachineManager();
  const Shared<LayerState> front = machine->GetHighestActiveLayerState();
  const Ref<BaseState> screen = BaseState::Of(front);
  if (!_waitingDialog || !screen || screen->IsInTransition() || machine->IsAnyStateQueued()) return;

  // A copy, because _waitingDialog is reset before id and data are used.
  const auto [id, data] = *_waitingDialog;
  const uint32_t layer = BaseState::GetLayerIndex(id), frontLayer = front->GetLayerIndex();
  // Builds the full id with the layer above the low 24 bits: layer 4 and state 7 give 0x04000007.
  const uint32_t frontId = frontLayer << 24 | front->GetCurrentState()->GetId();
  const auto isOfFilm = [](uint32_t state) {
    return state == SceneSM::Dialog4::SaveShareState || state == SceneSM::Dialog4::VideoErrorPopupState;
  };
  // The gate that ended the film gives way to it, and comes back once nothing else is there.
  if (frontLayer > layer || (frontLayer == layer && (isOfFilm(frontId) || !isOfFilm(id)))) return;

  _waitingDialog.reset();
  // The replaced dialog takes the waiting place with its own data. It is held back while the
  // film's dialog is in front, and is queued by a later call once a lower layer is in front.
  if (frontLayer == layer) _waitingDialog = {frontId, screen->GetStateData()};
  screen->QueueStateChange(id, data);
}

void VideoRecorderManager::SetState(VideoRecorderState state) {
  const std::string name = Format("{0}", state);
  CvLog::Report.LeaveBreadcrumb("VideoRecorderManager SetState: " + name);
  CvLog::Report.AddMetadata("Cv", "lastVideoRecorderManagerState", name);
  CvLog::Report.LeaveBreadcrumb(_lastStateSceneComponent
                                    ? "VideoRecorderManager SetState - _lastStateSceneComponent: " +
                                          _lastStateSceneComponent->GetOwner()->GetName()
                                    : "VideoRecorderManager SetState - _lastStateSceneComponent is null.");
  ManagerSystem::Instance()->SetIsVideoRecorderManagerIdle(state == VideoRecorderState::Idle);
  // Assigned last, so whatever is called above still sees the old state.
  _state = state;
}

REGISTER(VideoRecorderManager)

}  // namespace Corvane::World
