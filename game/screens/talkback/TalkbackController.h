#pragma once

#include <vector>

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class AudioEventHelper;
class CharacterActionsAndEmojisController;
class CharacterTalkbackComponent;
class GameplaySession;
class PropComponent;
class TalkBackHandler;
class TalkbackUiComponent;

/// `SpeakersMuted` is the device's volume at zero. From it on, talk-back counts as switched on.
ENUM(TalkbackState, Inactive, RequestingPermission, SpeakersMuted, SfxMutedInSettings, Listening, Recording, Talking);

/// Lets the character that was touched last listen, and say in its own voice what it has heard, until it is switched
/// off or nobody speaks for a while. A baby babbles instead.
class TalkbackController : public Component {
 public:
  void Init(Shared<GameplaySession> gameplaySession);
  void OnExit();

  void OnTalkbackButtonClicked();
  void EnableTalkbackButton(bool talkbackEnabled);
  void TryDeactivateTalkback();
  /// Whether it is granted already. Otherwise listening begins with a yes.
  bool RequestMicrophonePermission();
  /// From the next recording on.
  void ChangePitch(float pitch);

  TalkbackState GetCurrentTalkbackState() const { return _currentTalkbackState; }
  bool IsInactiveState() const { return _currentTalkbackState == TalkbackState::Inactive; }
  bool GetCurrentCharacterIsBaby() const;

  // For the developer menu.
  void DbgToggleZtx(bool useZtx);
  void DbgChangeTempo(float tempo);
  void DbgStartMouthAnimation();

 protected:
  void Update() override;
  void ApplicationPaused(bool isPaused) override;

 private:
  static constexpr float Silent = 0.0001f;

  /// None for a character that is gone.
  static Ref<CharacterTalkbackComponent> GetTalkbackOf(Ref<PropComponent> character);
  static void SetIsListening(Ref<PropComponent> character, bool isListening);
  bool Is(TalkbackState state) const { return _currentTalkbackState == state; }

  void SetCurrentTalkbackState(TalkbackState state);
  void SetStateListening();
  void SetStateSpeakersMuted();
  void SetStateInactive();
  void OnStartRecording();
  void OnStopRecording();
  void OnStopTalking();
  void BabyStopTalking();
  void StopAllTalking();
  void OnMicrophonePermissionChanged();
  void HandleLastInteractedWithCharacterChanged(Ref<PropComponent> character);
  void SetCurrentTalkbackCharacter(Ref<PropComponent> character);
  void RestoreMixerSnapshot();

  // The first time.
  void TryStartTalkbackFTUE();
  void HighlightCharacter(Ref<PropComponent> character);
  static void EndHighlight(Ref<PropComponent> character);
  void TryFinishTalkbackFTUE();

  static Text GetScreenId();

  Ref<TalkBackHandler> _talkBackHandler;
  Ref<CharacterActionsAndEmojisController> _characterActionsAndEmojisController;
  Ref<AudioEventHelper> _babySoundPlayer;
  float _babyTalkSampleDuration = 1;  // seconds, like the time without a word after which it switches off
  Ref<TalkbackUiComponent> _talkbackUiComponent;
  float _inactivityMaxDuration = 20;

  TalkbackState _currentTalkbackState = TalkbackState::Inactive;
  Shared<GameplaySession> _gameplaySession;
  Ref<PropComponent> _currentTalkbackCharacterProp;
  Text _currentTalkbackCharacterId;
  Ref<PropComponent> _currentEmojisCharacterProp;  // takes over when the other has finished talking
  SimpleTimer _babyTalkTimer;
  bool _isFTUEActive = false;
  bool _didCharacterTalk = false;
  bool _talkbackMixerSnapshotActive = false;
  bool _previousMusicEnabled = false;
  bool _previousSfxEnabled = false;
  double _lastInteractionTime = 0;
  std::vector<Connection> _connections;
  Connection _microphonePermissionChanged;

  FIELDS(Component, _talkBackHandler, _characterActionsAndEmojisController, _babySoundPlayer, _babyTalkSampleDuration,
         _talkbackUiComponent, _inactivityMaxDuration)
};

}  // namespace Corvane::World
