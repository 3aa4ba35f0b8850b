#pragma once

#include <vector>

#include "engine/device/WakeLock.h"
#include "game/presentation/BaseState.h"
#include "game/screens/selector/CharacterSelectorStateData.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

class AudioEventData;
class ButtonUI;
class CharacterTrayComponent;
class GameplaySession;
class GameplayState;
class IapPackUiResources;
class IapPackView;
class PlayerTouchManager;
class PropComponent;
class TimelineDirector;
class TouchEventData;

/// The screen that runs while the character tray is open. The tray is a prop of the location below, which stays in
/// play; this opens and closes it, and leads on to the character selector.
class CharacterTrayState : public BaseState {
 public:
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession; }
  /// Harmless while it is closing.
  void CloseTray();

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  void OnDidSendToBack() override { _needsToPlayCharacterSelectorTransition = true; }
  void OnTransitionInCompleted() override;
  void OnTransitionOutStarted() override;
  void OnBackButtonPressed() override { CloseIfHandsAreFree(); }
  void OnUpdate() override { TryCloseTrayDueToInactivity(); }

 private:
  /// Closing would take out of a hand what it carries.
  void CloseIfHandsAreFree();
  void FollowFingers();
  bool IsPartOfTray(Ref<Transform> object) const;
  bool IsInUse() const;
  void TryCloseTrayDueToInactivity();
  void OnPropPointerClick(Ref<PropComponent> prop, Shared<TouchEventData> touch);
  void TryShowLockedOverlay();
  void TryPlayFtueAnimation();
  void GoToCharacterSelector(CharacterSelectorStateData::Flow flow);

  // Buttons, and a signal of the transition in.
  void OnExitButtonClicked() { CloseIfHandsAreFree(); }
  void OnCreateCharacterButtonClicked();
  void OnTryAddCharacterButtonClicked();
  void TryEnableExitButton() { _exitButton->SetActive(true); }

  Ref<SceneObject> _exitButton;
  float _inactivityTimeout = 10;  // seconds
  Ref<TimelineDirector> _ftueTransitionTimeline;
  Ref<TimelineDirector> _ftueLoopTimeline;
  Ref<AudioEventData> _createCharacterAudioEventData;
  List<Ref<ButtonUI>> _interactableButtons;  // a finger on one keeps the tray open
  // The offer in a shop that is still locked.
  Ref<SceneObject> _lockedOverlayContainer;
  Ref<IapPackView> _iapPackView;  // beside the subscription's button
  Ref<IapPackView> _iapPackBoxSmallView;
  Ref<IapPackView> _iapPackBoxBigView;
  Ref<SceneObject> _subscribeButton;
  Ref<IapPackUiResources> _iapPackUiResources;
  StateAction _onIapBuyPressedAction;

  // The location may end before this screen does.
  Ref<CharacterTrayComponent> _characterTray;
  Ref<PlayerTouchManager> _touchManager;
  Ref<GameplayState> _currentGameplayState;
  Shared<GameplaySession> _gameplaySession;

  WakeLock _wakeLock;
  bool _needsToPlayCharacterSelectorTransition = false;
  bool _isClosing = false;
  float _elapsedTime = 0;
  List<Shared<TouchEventData>> _validTouchEvents;
  std::vector<Connection> _connections;  // from enter to exit
  Connection _propClicked;               // while it is fully in front

  FIELDS(BaseState, _exitButton, _inactivityTimeout, _ftueTransitionTimeline, _ftueLoopTimeline,
         _createCharacterAudioEventData, _interactableButtons, _lockedOverlayContainer, _iapPackView,
         _iapPackBoxSmallView, _iapPackBoxBigView, _subscribeButton, _iapPackUiResources, _onIapBuyPressedAction)
};

}  // namespace Corvane::World
