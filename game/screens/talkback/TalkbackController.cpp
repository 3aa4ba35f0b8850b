/*
 * Drives talk-back as a state machine. A click leads, if need be through the permission question,
 * to listening; the recorder's callbacks move it on to recording and talking, and the end of the
 * talking brings it back to listening. `Update` follows the device's volume and switches off after
 * too long a wait or when the character is gone. The character touched last and the one that talks
 * are held apart, so a touch during the talking takes effect when it ends. `Init` makes the
 * connections on which all this rests, and `OnExit` gives them up and restores the sound.
 */
#include "game/screens/talkback/TalkbackController.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/CharacterTalkbackComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/MediaEvents.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/audio/AudioEventHelper.h"
#include "game/media/talkback/AudioProcessors.h"
#include "game/media/talkback/TalkBackHandler.h"
#include "game/media/talkback/TalkBackSettings.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/talkback/TalkbackUiComponent.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void TalkbackController::Init(Shared<GameplaySession> gameplaySession) {
  _talkBackHandler->Init();
  _gameplaySession = gameplaySession;
  _connections.push_back(_babyTalkTimer.OnComplete.Add(this, &TalkbackController::BabyStopTalking));
  _connections.push_back(_characterActionsAndEmojisController->OnLastInteractedWithCharacterChanged.Add(
      this, &TalkbackController::HandleLastInteractedWithCharacterChanged));
  _connections.push_back(_talkBackHandler->CallbackRecordingStarted.Add(this, &TalkbackController::OnStartRecording));
  _connections.push_back(_talkBackHandler->CallbackRecordingStopped.Add(this, [this](float) { OnStopRecording(); }));
  _connections.push_back(_talkBackHandler->CallbackTalkingStopped.Add(this, [this](bool) { OnStopTalking(); }));
}

void TalkbackController::OnExit() {
  if (const auto talkback = GetTalkbackOf(_currentTalkbackCharacterProp)) talkback->StopTalkingAnimation();
  RestoreMixerSnapshot();
  _microphonePermissionChanged.Disconnect();
  _connections.clear();
}

void TalkbackController::OnTalkbackButtonClicked() {
  // By the order of the enum this covers both muted states as well as listening, recording and
  // talking. While the permission question is open, a click passes on and asks again.
  if (_currentTalkbackState >= TalkbackState::SpeakersMuted) return SetStateInactive();
  if (!_currentTalkbackCharacterProp) return;
  if (!AudioPlugin::IsMicrophoneAvailable())
    return AudioPlugin::AcquireMicrophone();  // the phone says that it has none

  // The question is put even when sounds are off in the settings. `SfxMutedInSettings` then
  // replaces `RequestingPermission`, so a later yes does not start listening.
  const bool isGranted = RequestMicrophonePermission();
  const bool isSfxEnabled = PresentationSystem::Instance()->GetWorldAudioManager()->GetSfxEnabled();
  if (!isSfxEnabled) {
    SetCurrentTalkbackState(TalkbackState::SfxMutedInSettings);
    _talkbackUiComponent->ShowVolumeMutedStateButton();
  } else if (isGranted) {
    SetStateListening();
  }

  // With permission granted and a device volume of 0, the state is already `Listening` but "Muted"
  // is reported; the next `Update` then moves on to `SpeakersMuted`.
  const bool isMuted = !isSfxEnabled || AudioPlugin::GetDeviceVolume() < Silent;
  const char* buttonState = isMuted ? "Muted" : isGranted ? "Active" : "RequestingPermission";
  TalkbackStart::Create(GetTimeSinceFirstStartAppMs(), GetScreenId(), _currentTalkbackCharacterId, buttonState).Post();
}

void TalkbackController::EnableTalkbackButton(bool talkbackEnabled) {
  _talkbackUiComponent->EnableTalkbackButton(talkbackEnabled);
}

void TalkbackController::TryDeactivateTalkback() {
  if (!IsInactiveState()) SetStateInactive();
}

bool TalkbackController::RequestMicrophonePermission() {
  const Shared<MicrophonePermissionManager> permission = ManagerSystem::Instance()->GetMicrophonePermissionManager();
  if (permission->IsMicrophonePermissionGranted()) return true;

  // State and connection are both in place before the question is put, because the handler starts
  // listening only from `RequestingPermission` and an answer given during the call would otherwise
  // be missed.
  SetCurrentTalkbackState(TalkbackState::RequestingPermission);
  _talkbackUiComponent->ShowStateInactiveButton();
  _microphonePermissionChanged =
      permission->MicrophonePermissionChanged.Add(this, &TalkbackController::OnMicrophonePermissionChanged);
  permission->CheckOrRequestMicrophonePermission();
  return false;
}

/// A pause tells that the question is open, and the answer comes after that.
void TalkbackController::OnMicrophonePermissionChanged() {
  // After a no, the state and the connection stay as they are, so a later yes can still start
  // listening.
  if (!ManagerSystem::Instance()->GetMicrophonePermissionManager()->IsMicrophonePermissionGranted()) return;

  _microphonePermissionChanged.Disconnect();
  if (Is(TalkbackState::RequestingPermission)) SetStateListening();
}

void TalkbackController::ChangePitch(float pitch) {
  const Ref<TalkBackSettings> settings = _talkBackHandler->GetTalkBackSettings();
  _talkBackHandler->GetAudioSource()->SetPitch(settings->AudioProcessor ? pitch : 1);
  if (!settings->AudioProcessor) settings->Pitch = pitch;
}

// Needs a current character, as nothing here checks for none. `OnStopRecording` makes sure of it
// first.
bool TalkbackController::GetCurrentCharacterIsBaby() const {
  const auto customization = _currentTalkbackCharacterProp->GetCharacterCustomizationComponent();
  return customization->GetCurrentBodyHeightOption()->GetBodyType() == BodyType::Mini;
}

void TalkbackController::DbgToggleZtx(bool useZtx) {
  _talkBackHandler->Stop();
  // True leaves no processor at all, which `ChangePitch` takes as the sign to write the pitch into
  // the settings.
  _talkBackHandler->GetTalkBackSettings()->AudioProcessor = useZtx ? nullptr : std::make_shared<SimpleAudioProcessor>();
  _talkBackHandler->Init();
}

void TalkbackController::DbgChangeTempo(float tempo) { _talkBackHandler->GetTalkBackSettings()->TempoValue = tempo; }

void TalkbackController::DbgStartMouthAnimation() {
  if (const auto talkback = GetTalkbackOf(_currentTalkbackCharacterProp)) talkback->StartTalkingAnimation();
}

void TalkbackController::Update() {
  using enum TalkbackState;
  // `Inactive` and `RequestingPermission` end here, so the question may stay open for any length
  // of time.
  if (_currentTalkbackState < SpeakersMuted) return;

  // Recording and talking have no time limit. In the other states, with a limit of 20 and the last
  // interaction at second 100, talk-back is still on at 120 and goes off in the first frame after
  // it.
  const bool isWaiting = !Is(Recording) && !Is(Talking);
  if (!_currentTalkbackCharacterProp || (isWaiting && Clock::GetTime() - _lastInteractionTime > _inactivityMaxDuration))
    return SetStateInactive();
  // The device's volume makes no difference while sounds are off in the settings. The time limit
  // above still holds.
  if (Is(SfxMutedInSettings)) return;

  const bool isAudible = AudioPlugin::GetDeviceVolume() > Silent;
  // The two are equal in just the cases that need a change: audible while `SpeakersMuted` goes
  // back to listening, and silent in another state goes to `SpeakersMuted`. If they differ, the
  // state already fits the volume.
  if (isAudible == Is(SpeakersMuted)) isAudible ? SetStateListening() : SetStateSpeakersMuted();
  _babyTalkTimer.Update(Clock::GetDeltaTime());
}

void TalkbackController::ApplicationPaused(bool isPaused) {
  // The phone's question pauses the game too.
  if (isPaused && !Is(TalkbackState::RequestingPermission)) TryDeactivateTalkback();
}

Ref<CharacterTalkbackComponent> TalkbackController::GetTalkbackOf(Ref<PropComponent> character) {
  return character ? character->GetCharacterPropComponent()->GetCharacterTalkbackComponent() : nullptr;
}

void TalkbackController::SetIsListening(Ref<PropComponent> character, bool isListening) {
  if (character) character->GetCharacterPropComponent()->GetCharacterAnimatorController()->SetListening(isListening);
}

// Every change of state passes through here, which also restarts the time limit.
void TalkbackController::SetCurrentTalkbackState(TalkbackState state) {
  _lastInteractionTime = Clock::GetTime();
  const Ref<CharacterTalkbackComponent> talkback = GetTalkbackOf(_currentTalkbackCharacterProp);
  // `Is` must still see the old state here, so this comes before the assignment. That way the
  // bubble goes however `SpeakersMuted` is left.
  if (Is(TalkbackState::SpeakersMuted) && talkback) talkback->HideBubble(TalkbackIcon::RaiseVolume);
  _currentTalkbackState = state;
}

void TalkbackController::SetStateListening() {
  SetCurrentTalkbackState(TalkbackState::Listening);
  // This state is also entered from `Listening` and `Recording`, so whatever is under way is ended
  // before a new start.
  _talkBackHandler->StopListening();
  _talkBackHandler->TryStartListening();
  // This may raise `_isFTUEActive`, which the next line reads.
  TryStartTalkbackFTUE();
  if (_isFTUEActive) SetIsListening(_currentTalkbackCharacterProp, true);

  // Listening is entered again after each talk. The flag lets the player's music and sound
  // settings be read only before the snapshot is set, and keeps them until `RestoreMixerSnapshot`.
  if (!std::exchange(_talkbackMixerSnapshotActive, true)) {
    const Ref<WorldAudioManager> audio = PresentationSystem::Instance()->GetWorldAudioManager();
    _previousMusicEnabled = audio->GetMusicEnabled();
    _previousSfxEnabled = audio->GetSfxEnabled();
    audio->SetTalkbackSnapshot();
  }
  _talkbackUiComponent->ShowStateListeningButton();
}

void TalkbackController::SetStateSpeakersMuted() {
  SetCurrentTalkbackState(TalkbackState::SpeakersMuted);
  // Stopping a baby runs `OnStopTalking`, which would start listening again if the state were not
  // `SpeakersMuted` by now.
  StopAllTalking();
  if (const auto talkback = GetTalkbackOf(_currentTalkbackCharacterProp))
    talkback->ShowBubble(TalkbackIcon::RaiseVolume);
  _talkbackUiComponent->ShowVolumeMutedStateButton();
}

void TalkbackController::SetStateInactive() {
  // Read before the state is overwritten, for the event at the end.
  const bool wasMuted = Is(TalkbackState::SpeakersMuted) || Is(TalkbackState::SfxMutedInSettings);
  SetCurrentTalkbackState(TalkbackState::Inactive);
  StopAllTalking();
  TryFinishTalkbackFTUE();
  RestoreMixerSnapshot();
  _talkbackUiComponent->ShowStateInactiveButton();
  // This asks `IsInactiveState`: with the state set above, the button slides away altogether
  // instead of down to `Low`.
  _talkbackUiComponent->TryCollapseTalkbackUi();
  TalkbackStop::Create(GetTimeSinceFirstStartAppMs(), GetScreenId(), _currentTalkbackCharacterId,
                       wasMuted ? "Muted" : "Active")
      .Post();
}

void TalkbackController::OnStartRecording() {
  SetCurrentTalkbackState(TalkbackState::Recording);
  const Ref<CharacterTalkbackComponent> talkback = GetTalkbackOf(_currentTalkbackCharacterProp);
  if (_isFTUEActive && talkback) talkback->HideBubble(TalkbackIcon::Microphone);
  _talkbackUiComponent->ShowStateRecordingButton();
}

void TalkbackController::OnStopRecording() {
  // The character may have gone during the recording, and the steps below use it without a check.
  if (!_currentTalkbackCharacterProp) return SetStateInactive();

  SetCurrentTalkbackState(TalkbackState::Talking);
  // Set before `HighlightCharacter`, which passes it on to the effects. It also lets
  // `TryFinishTalkbackFTUE` complete the tutorial.
  _didCharacterTalk = true;
  GetTalkbackOf(_currentTalkbackCharacterProp)->StartTalkingAnimation();
  // The recording is not played for a baby. Its own sound runs for `_babyTalkSampleDuration`, and
  // the timer's end stands in for the handler's callback.
  if (GetCurrentCharacterIsBaby()) {
    _babyTalkTimer.Start(_babyTalkSampleDuration, false);
    _babySoundPlayer->PlayFromStart();
  } else {
    _talkBackHandler->StartTalking();
  }

  if (_isFTUEActive) {
    HighlightCharacter(_currentTalkbackCharacterProp);
    SetIsListening(_currentTalkbackCharacterProp, false);
  }
  _talkbackUiComponent->ShowStateTalkingButton();
  TalkbackRepeat::Create(GetScreenId(), _currentTalkbackCharacterId).Post();
}

void TalkbackController::OnStopTalking() {
  // This has to reach the one that was talking, so it comes before the change of character. If A
  // talked and B was touched meanwhile, A's mouth stops here, and then B becomes current and
  // listens.
  if (const auto talkback = GetTalkbackOf(_currentTalkbackCharacterProp)) talkback->StopTalkingAnimation();
  if (_currentEmojisCharacterProp && _currentEmojisCharacterProp != _currentTalkbackCharacterProp)
    SetCurrentTalkbackCharacter(_currentEmojisCharacterProp);
  if (!IsInactiveState() && !Is(TalkbackState::SpeakersMuted)) SetStateListening();
}

void TalkbackController::BabyStopTalking() {
  _babyTalkTimer.Stop();
  _babySoundPlayer->Stop();
  OnStopTalking();
}

// A running timer means that the sound comes from `_babySoundPlayer`, which the handler's `Stop`
// would not reach.
void TalkbackController::StopAllTalking() { _babyTalkTimer.IsPlaying() ? BabyStopTalking() : _talkBackHandler->Stop(); }

void TalkbackController::HandleLastInteractedWithCharacterChanged(Ref<PropComponent> character) {
  if (!character) return;
  const Ref<PropComponent> previous = std::exchange(_currentEmojisCharacterProp, character);
  _lastInteractionTime = Clock::GetTime();

  if (_isFTUEActive) {
    EndHighlight(previous);
    HighlightCharacter(character);
    // During the talking no listening pose is given. `SetStateListening` gives it afterwards,
    // while the tutorial runs.
    if (!Is(TalkbackState::Talking)) SetIsListening(character, true);
  }
  if (Is(TalkbackState::SpeakersMuted)) {
    if (previous) GetTalkbackOf(previous)->HideBubble(TalkbackIcon::RaiseVolume);
    GetTalkbackOf(character)->ShowBubble(TalkbackIcon::RaiseVolume);
  }
  // The pitch and the talking animation belong to the speaker until it has finished;
  // `OnStopTalking` then hands over to `_currentEmojisCharacterProp`.
  if (Is(TalkbackState::Talking)) return;

  SetCurrentTalkbackCharacter(character);
  // A recording begun for the previous character is dropped, and listening starts anew for this
  // one.
  if (Is(TalkbackState::Recording)) SetStateListening();
}

void TalkbackController::SetCurrentTalkbackCharacter(Ref<PropComponent> character) {
  ChangePitch(character->GetCharacterCustomizationComponent()->GetCurrentBodyHeightOption()->GetTalkbackPitch());
  _currentTalkbackCharacterProp = character;
  // Kept beside the reference, since `SetStateInactive` still reports it when the character is
  // gone.
  _currentTalkbackCharacterId = character->GetId();
}

void TalkbackController::RestoreMixerSnapshot() {
  // Does nothing without a snapshot, so `OnExit` may call it after talk-back was already switched
  // off.
  if (!std::exchange(_talkbackMixerSnapshotActive, false)) return;
  PresentationSystem::Instance()->GetWorldAudioManager()->SetMixerSnapshot(_previousMusicEnabled, _previousSfxEnabled,
                                                                           /*transitionTime=*/0.3f);
}

void TalkbackController::TryStartTalkbackFTUE() {
  if (_isFTUEActive || ManagerSystem::Instance()->GetFtueManager()->IsTalkbackTutorialComplete()) return;
  _isFTUEActive = true;
  HighlightCharacter(_currentTalkbackCharacterProp);
  FtueManager::PostFtueShowAnalyticsEvent(FtueManager::TalkbackAnalyticsAction);
}

void TalkbackController::HighlightCharacter(Ref<PropComponent> character) {
  if (!character) return;

  const Ref<CameraDragComponent> drag = _gameplaySession->GetMap()->GetCameraDragComponent();
  const Vector3 start = _gameplaySession->GetWorldCamera()->GetTransform()->GetPosition();
  // Only x changes. With the camera at (2, 5, -10) and the character at x 8, the goal is (8, 5,
  // -10) before the clamp.
  const Vector3 goal =
      drag->ClampVector3XPosition({character->GetTransform()->GetPosition().x, start.y, start.z}, true);
  // Dragging is off during the move so that the player's finger and the animation don't both steer
  // the camera. The callback checks `drag` because the map may be gone by then.
  drag->SetIsDragEnabled(false);
  _gameplaySession->GetWorldCameraAnimator()->PlayHorizontalAnimation(Vector2(start), Vector2(goal), 0.5f, [drag] {
    if (drag) drag->SetIsDragEnabled(true);
  });
  GetTalkbackOf(character)->EnableFTUETalkbackEffects(_didCharacterTalk || Is(TalkbackState::SpeakersMuted));
}

void TalkbackController::EndHighlight(Ref<PropComponent> character) {
  if (character) GetTalkbackOf(character)->DisableFTUETalkbackEffects();
  SetIsListening(character, false);
}

void TalkbackController::TryFinishTalkbackFTUE() {
  if (!std::exchange(_isFTUEActive, false)) return;
  EndHighlight(_currentTalkbackCharacterProp);
  // Another move of the camera may have replaced the one at whose end this is done.
  _gameplaySession->GetMap()->GetCameraDragComponent()->SetIsDragEnabled(true);
  // If talk-back is switched off before a character has talked, the tutorial stays open and starts
  // again with the next listening.
  if (_didCharacterTalk) ManagerSystem::Instance()->GetFtueManager()->FinishTalkbackTutorial();
}

Text TalkbackController::GetScreenId() {
  return ManagerSystem::Instance()->GetStateMachineManager()->GetCurrentState(SceneSM::Layer::Base)->GetName();
}

REGISTER(TalkbackController)

}  // namespace Corvane::World
