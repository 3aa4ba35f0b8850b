#include "game/screens/tray/CharacterTrayState.h"

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/analytics/events/CreatorEvents.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/gameplay/LocationStateData.h"
#include "game/screens/locks/LockedSceneOverlayComponent.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

void CharacterTrayState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);

  const Shared<CharacterTrayStateData> data = GetStateData<CharacterTrayStateData>();
  _characterTray = data->CharacterTray->GetCharacterTrayComponent();
  _gameplaySession = data->GameplaySession.Lock();
  _touchManager = data->TouchManager;
  _currentGameplayState = data->GameplayState;
  _connections.push_back(
      _gameplaySession->GetGameEventBus()->OnCloseCharacterTray.Add(this, &CharacterTrayState::CloseTray));
  FollowFingers();

  const Shared<FtueManager> ftue = ManagerSystem::Instance()->GetFtueManager();
  ftue->ForceEnableCanShowCharacterTrayTutorialValue();
  if (ftue->ShouldShowCharacterTrayTutorial()) ftue->FinishCharacterTrayTutorial();

  _characterTray->Open();
  _currentGameplayState->SetWillCharacterTrayOpen(false);
  TryShowLockedOverlay();
  TryPlayFtueAnimation();
}

void CharacterTrayState::OnExit() {
  BaseState::OnExit();
  _connections.clear();
  _propClicked.Disconnect();
}

void CharacterTrayState::OnWillBringToFront() {
  if (!_characterTray) return;

  _touchManager->SetEnabled(true);
  _gameplaySession->GetGameEventBus()->RegisterToPropPointerEvents(_touchManager);
  if (!std::exchange(_needsToPlayCharacterSelectorTransition, false)) return;

  // Sorting scrolls, and the first-time layout goes by where the scroller stands.
  _characterTray->GetCharacterSurface()->SortCharacters();
  TryPlayFtueAnimation();
  _characterTray->PlayOpenTrayFromCharacterSelectorTransition();
}

void CharacterTrayState::OnTransitionInCompleted() {
  if (IsInTransitionOut()) return;
  _propClicked =
      _gameplaySession->GetGameEventBus()->OnPropPointerClick.Add(this, &CharacterTrayState::OnPropPointerClick);
  _wakeLock.SetIsOn(true);
}

void CharacterTrayState::OnTransitionOutStarted() {
  _propClicked.Disconnect();
  if (_touchManager) _touchManager->SetEnabled(false);
  _ftueLoopTimeline->Stop();
  _gameplaySession->GetGameEventBus()->UnregisterFromPropPointerEvents();
  _wakeLock.SetIsOn(false);
}

void CharacterTrayState::CloseTray() {
  // During a transition the change only waits, and the screen doesn't know yet that it will be destroyed.
  if (WillStateBeDestroyed() || std::exchange(_isClosing, true)) return;

  _characterTray->Close();
  QueueStateChange(SceneSM::CharacterTray::DefaultState);
}

void CharacterTrayState::CloseIfHandsAreFree() {
  if (_gameplaySession->GetActiveDrags().IsEmpty()) CloseTray();
}

void CharacterTrayState::TryShowLockedOverlay() {
  const bool isLockedShop = _gameplaySession->GetMap()->GetLockedPart() == LockedPart::ContextualShop;
  _lockedOverlayContainer->SetActive(isLockedShop);
  if (!isLockedShop) return;

  const Ref<LockedSceneOverlayComponent> overlay = _currentGameplayState->GetLockedSceneOverlayComponent();
  const Shared<IapOfferData> offer = overlay->GetIapOfferData();
  for (const Ref<IapPackView>& tile : {_iapPackView, _iapPackBoxSmallView, _iapPackBoxBigView})
    tile->GetOwner()->SetActive(false);
  if (!offer) return;

  const bool hasSubscription = Current::UserData()->SubscriptionAbTestData->GetShowSubscription();
  const Ref<IapPackView> box = offer->_tileType == TileType::Big ? _iapPackBoxBigView : _iapPackBoxSmallView;
  const Ref<IapPackView> tile = hasSubscription ? _iapPackView : box;
  _subscribeButton->SetActive(hasSubscription);
  tile->GetOwner()->SetActive(true);
  tile->Initialize(_iapPackUiResources, offer, {}, _onIapBuyPressedAction, _gameplaySession->GetAssetLoader(), true);
  overlay->SendIapItemShowEvent(offer);
}

// When it closes by itself

bool CharacterTrayState::IsPartOfTray(Ref<Transform> object) const {
  return object->IsChildOf(_characterTray->GetProp()->GetTransform());
}

void CharacterTrayState::FollowFingers() {
  _connections.push_back(_touchManager->OnPointerDown.Add(this, [this](const auto&, Shared<TouchEventData> touch) {
    const Ref<SceneObject> touched = touch->GetInitialObject();
    if (touched && (touched->GetTransform()->IsChildOf(GetTransform()) || IsPartOfTray(touched->GetTransform())))
      _validTouchEvents.Add(touch);
  }));
  _connections.push_back(_touchManager->OnPointerUp.Add(
      this, [this](const auto&, Shared<TouchEventData> touch) { _validTouchEvents.Remove(touch); }));
}

bool CharacterTrayState::IsInUse() const {
  for (Ref<ButtonUI> button : _interactableButtons) {
    if (button->IsPointerOverButton()) return true;
  }
  return !_validTouchEvents.IsEmpty() || !_gameplaySession->GetActiveDrags().IsEmpty();
}

void CharacterTrayState::TryCloseTrayDueToInactivity() {
  if (!IsInFront() || _isClosing || WillStateBeDestroyed()) return;
  if (!ManagerSystem::Instance()->GetFtueManager()->IsCharacterCreatorTutorialComplete()) return;

  _elapsedTime = IsInUse() ? 0 : _elapsedTime + Clock::GetDeltaTime();
  // It takes fingers off whatever they are about to tap.
  if (_elapsedTime > _inactivityTimeout && Input::GetTouches().empty()) CloseTray();
}

void CharacterTrayState::OnPropPointerClick(Ref<PropComponent> prop, Shared<TouchEventData> touch) {
  // The location's scroller hears every touch, also behind the object that the finger meant: that one is first.
  if (touch->GetSortingOrder() > 0) return;
  if (touch->IsDragging() || prop->IsMovableByUser() || prop->GetCharacterTrayComponent()) return;

  for (Ref<ITouchHandler> handler : touch->GetEventHandlers()) {
    // Any other handler does something with the tap, as a button or a door does: then the tray stays open.
    if (!handler.As<DragComponent>() && !handler.As<MovableComponent>()) return;
  }
  CloseIfHandsAreFree();
}

// Towards the creator

void CharacterTrayState::TryPlayFtueAnimation() {
  const bool isDue = !ManagerSystem::Instance()->GetFtueManager()->IsCharacterCreatorTutorialComplete();
  _characterTray->SetFtueEnabled(isDue);
  if (!isDue || _gameplaySession->GetMap()->GetLockedPart() == LockedPart::ContextualShop) return;

  GetStateTransitionComponent()->SetSkipNextTransitionIn(true);
  _characterTray->GetAddButtonProp()->PlayVfx(_ftueLoopTimeline);
  _ftueTransitionTimeline->PlayFromStart();
  FtueManager::PostFtueShowAnalyticsEvent(FtueManager::TrayToCreatorAnalyticsAction);
}

void CharacterTrayState::OnCreateCharacterButtonClicked() {
  const Shared<CharacterSlotsManager> slots = ManagerSystem::Instance()->GetCharacterSlotsManager();
  CharacterSelectorEnter::Create(GetTimeSinceFirstStartAppMs() / 1000, "scene-button",
                                 slots->GetAmountOfUnlockedCharacterSlots(),
                                 slots->GetAmountOfPopulatedCharacterSlots())
      .Post();
  GoToCharacterSelector(CharacterSelectorStateData::Flow::Default);
}

void CharacterTrayState::OnTryAddCharacterButtonClicked() {
  AudioManager::PlayOneShot(_createCharacterAudioEventData);
  GoToCharacterSelector(CharacterSelectorStateData::Flow::TryAddNewCharacter);
}

void CharacterTrayState::GoToCharacterSelector(CharacterSelectorStateData::Flow flow) {
  if (_isClosing) return;

  _characterTray->PlayCloseTrayToCharacterSelectorTransition();
  if (_currentGameplayState) _currentGameplayState->SaveGame();
  if (ManagerSystem::Instance()->GetFtueManager()->ShouldAutoAddCharacterOnCharacterSelector())
    FtueManager::PostFtueCompleteAnalyticsEvent(FtueManager::TrayToCreatorAnalyticsAction);
  if (_ftueTransitionTimeline->GetPlayer()->GetState() == GraphPlaybackState::Playing) _ftueTransitionTimeline->Stop();
  QueueStateChange(SceneSM::Dialog::CharacterSelectorState, MakeShared<CharacterSelectorStateData>(flow));
}

REGISTER(CharacterTrayState, &CharacterTrayState::OnExitButtonClicked,
         &CharacterTrayState::OnCreateCharacterButtonClicked, &CharacterTrayState::OnTryAddCharacterButtonClicked,
         &CharacterTrayState::TryEnableExitButton)

}  // namespace Corvane::World
