/*
 * Carries a visit from entry to exit. OnEnter creates the session, loads the child's own location
 * or a demo into it and subscribes the handlers; the transition callbacks then switch touch on and
 * off, while OnUpdate drives the tutorial countdown, light, camera and saving in passing.
 * _isLoaded stays false after a failed load and makes many callbacks return early, and
 * _visitConnections holds the subscriptions until OnExit clears them. Leaving is always queued as
 * a state change, to the world map, another location or a mini-game. OnExit must save before it
 * despawns the map, because the save reads the live props.
 */
#include "game/screens/gameplay/GameplayState.h"

#include "engine/core/Clock.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/TexturesAhead.h"
#include "engine/ui/Label.h"
#include "game/Gameplay/activities/MiniGameStateData.h"
#include "game/Gameplay/camera/MapScrollComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/monetization/ads/VideoAdManager.h"
#include "game/presentation/MusicManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/presentation/widgets/ExpandableButtonComponent.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "game/screens/gameplay/GameplayStateBuilderFTUE.h"
#include "game/screens/gameplay/GameplayStateCharacterTrayFTUE.h"
#include "game/screens/locks/LocationLock.h"
#include "game/screens/talkback/TalkbackController.h"
#include "game/screens/worldmap/WorldMapStateData.h"
#include "game/states/StateAction.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

std::string GameplayState::GetCurrentStateName() const { return GetLayerState()->GetCurrentStateName(); }

/// Else a dialog that came over a ride would end its hold on the fingers.
bool GameplayState::TakesInput() const { return BaseState::TakesInput() && !_touchManager->IsRideOn(); }

// OnExit tests this for null, as a failed load may have left no map in the session.
Ref<MapComponent> GameplayState::GetMap() const { return _gameplaySession->GetMap(); }

// Comes from the state's data and not from the map, so it also works before loading and after a
// load that failed.
Text GameplayState::GetMapId() const { return _gameplayStateData->Map->GetId(); }

void GameplayState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  if (GameVideoAdManager::AreVideoAdsEnabled()) managers->GetVideoAdManager()->TryLoadFirstRewardedVideoAd();
  _timeEntered = GetTimeSinceFirstStartAppMs();
  _lastSaveTime = Clock::GetRealTime();
  // Has to come before the first GetMapId and before CreateSession, which both read it.
  _gameplayStateData = GetStateData<GameplayStateData>();
  CvLog::Report.AddMetadata("Cv", "currentMap", GetMapId());
  CreateSession();

  const Shared<InventoryManager> inventory = managers->GetInventoryManager();
  inventory->ClearNotificationBadge(_gameplayStateData->Map);
  inventory->ClearNewBadge(_gameplayStateData->Map);
  // Refunds and rentals are settled before GetSavedGame, whose choice between the child's own
  // record and a demo rests on what the lock says about the location.
  managers->GetRefundManager()->TryHandleRefunds();   // a link from the store may lead here before the world map
  managers->GetRefundManager()->EndExpiredRentals();  // one may have run out on the world map
  // A location that fails still enters, unseen, or there would be no way back.
  if (!Barrier([this] { LoadGameAndCharacterTray(GetSavedGame()); }))
    return GetStateTransitionComponent()->SetSkipNextTransitionIn(true);
  // Everything from here on needs a loaded map. After a failure _isLoaded is still false, and
  // OnTransitionInCompleted leaves again by ExitScene.
  InitPanel();
  LevelEditorHelper::SetGameplaySession(_gameplaySession);

  // A locked location gets its overlay only: no popup, no opening scroll and no tray opened on
  // entry.
  if (_gameplaySession->IsMapLocked()) {
    _lock->ShowLockedOverlay();
  } else {
    TryShowRateUsPopUp();
    ChooseWayIn();
  }

  // Subscribed after loading, so the handlers hear nothing of what the load itself may raise.
  const Shared<SaveGameManager> saving = managers->GetSaveGameManager();
  _visitConnections.push_back(saving->OnCharacterCreated.Add(this, &GameplayState::OnCharacterCreated));
  _visitConnections.push_back(saving->OnCharacterEdited.Add(this, &GameplayState::OnCharacterEdited));
  _visitConnections.push_back(saving->OnCharacterDeleted.Add(this, &GameplayState::OnCharacterDeleted));
  _visitConnections.push_back(_gameplaySession->GetGameEventBus()->OnPropPointerClick.Add(
      this, [this](Ref<PropComponent> prop, const auto&) { _propInfoText->SetText(prop->GetId().ToString()); }));
  // The same method runs when recording starts; this connection covers changes of width after
  // that.
  _visitConnections.push_back(_expandableButton->WidthChanged.Add(this, &GameplayState::TryMoveStopRecordingButton));
  UpdatePropInfoTextVisibility();

  // Off for the visit; OnExit turns the music on again, also after a load that failed before it
  // got here.
  PresentationSystem::Instance()->GetMusicManager()->SetEnabled(false);
  managers->GetProgressionManager()->SceneVisited();
}

// Must run before anything is loaded, since the props are created through this session. The
// transport and mini-game requests are connected here, so they are in place while the location
// loads.
void GameplayState::CreateSession() {
  _gameplaySession = GameplaySessionFactory::New(GetAssetLoader(), _touchManager);
  _gameplaySession->SetWorldCamera(_worldCamera);
  // The session is shared and others may hold it longer than this screen lives, so the callback is
  // bound to the screen's life.
  _gameplaySession->SetFindButtons(WhileAlive(this, &GameplayState::FindButtons));
  _gameplaySession->SetMapID(GetMapId());
  _gameplaySession->SetInterSceneOrigin(_gameplayStateData->InterSceneOrigin);
  _visitConnections.push_back(
      _gameplaySession->OnInterSceneTransportRequested.Add(this, &GameplayState::HandleInterSceneTransportRequested));
  _visitConnections.push_back(_gameplaySession->OnMiniGameRequested.Add(this, &GameplayState::LoadMiniGame));
  _mapScrollComponent->SetGameplaySession(_gameplaySession);
}

void GameplayState::TryShowRateUsPopUp() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  // A location that isn't free shows no popup. It only leaves a note in the user's record for a
  // later entry into a free one.
  if (!IapUtils::IsMapFree(_gameplayStateData->Map)) {
    Current::UserData()->RateUsPopUpData->ShouldShowAfterFreeSceneEntry = true;
    return;
  }

  const Shared<FtueManager> ftue = managers->GetFtueManager();
  // Both tutorials must be complete, or the popup would come between the child and a lesson.
  if (!ftue->IsCharacterCreatorTutorialComplete() || !ftue->IsCharacterTrayTutorialComplete()) return;

  const Shared<LayerState> layer = GetLayerState();
  managers->GetGamePopUpManager()->TryShowRateUsPopUp(layer->GetPreviousState(), layer->GetCurrentState(), layer, true);
}

/// A tutorial, which begins as the place comes to the front, goes before the first visit's scroll, and that before the
/// tray.
void GameplayState::ChooseWayIn() {
  // With a tutorial due, a request to open the tray on entry is dropped as well, not postponed.
  if (_characterTrayFTUE->IsDue() || GetShowBuilderFTUE()) return;

  _mapScrollComponent->StartScroll(GetStateTransitionComponent());
  // StartScroll is called in either case. If the scroll animation can play, it takes the place of
  // opening the tray.
  if (!_gameplayStateData->OpenCharacterTrayOnEnter || _mapScrollComponent->CanPlayScrollAnimation()) return;

  SetTransitionInOverride(_fadeFromWhiteWithCharacterTrayOpenTimeline);
  // Picked up by OnTransitionInCompleted, as the tray can open only when the override has played
  // to its end.
  _openCharacterTrayOnTransitionInCompleted = true;
}

// At most one of the two starts, and the character tray's goes first when both are due.
void GameplayState::TryStartTutorialTransition() {
  if (_characterTrayFTUE->IsDue()) return _characterTrayFTUE->StartTutorialTransition();
  if (GetShowBuilderFTUE()) _builderFTUE->StartTutorialTransition();
}

void GameplayState::OnWillBringToFront() {
  // Stays off until OnTransitionInCompleted, so no touch reaches the props while the transition
  // plays.
  _touchManager->SetEnabled(false);
  if (!_isLoaded) return;

  // Asked anew each time the screen comes forward, because the location may have been bought or
  // rented on a screen above it.
  _gameplaySession->SetIsMapLocked(!_lock->IsMapOwnedOrFullyRented());
  TryStartTutorialTransition();
  // Undone in OnTransitionOutStarted, so the event bus follows the touches only between the two.
  _gameplaySession->GetGameEventBus()->RegisterToPropPointerEvents(_touchManager);
  _lock->PrepareOffers();
}

void GameplayState::OnTransitionInCompleted() {
  // A change that was asked for meanwhile has begun already.
  if (IsInTransitionOut()) return;
  // The way out for a location that couldn't be loaded: it has entered unseen and leaves at once.
  if (!_isLoaded) return ExitScene();

  _touchManager->SetEnabled(true);
  _expandableButton->TryCollapse();
  _lock->OnTransitionInCompleted();
  // The exchange clears the request, so coming back from a dialog doesn't open the tray again.
  // Opening it may begin a transition out, which is why that is tested once more below, before
  // tutorials and the wake lock.
  if (std::exchange(_openCharacterTrayOnTransitionInCompleted, false)) OpenCharacterTray();
  if (IsInTransitionOut()) return;

  if (!_gameplaySession->IsMapLocked()) {
    _characterTrayFTUE->TryStartAfterTransitionTutorial();
    _builderFTUE->TryStartAfterTransitionTutorial();
  }
  _wakeLock.SetIsOn(true);
  if (_pictureOfEffects) TexturesAhead::BringPageOf(_pictureOfEffects);
}

void GameplayState::OnTransitionOutStarted() {
  // Both are used below without further tests; throwing here names the one that is missing.
  if (!_touchManager) throw Error("TouchManager is null");
  if (!_gameplaySession) throw Error("GameplaySession is null");

  _touchManager->SetEnabled(false);
  _gameplaySession->GetGameEventBus()->UnregisterFromPropPointerEvents();
  _characterActionsAndEmojisController->PlayTransitionOut();
  _expandableButton->TryCollapse();
  _characterTrayFTUE->StopCharacterTrayButtonWobbleTimeline();
  // Sounds go on if the state survives, as under a dialog, and stop only when it is about to be
  // destroyed.
  if (WillStateBeDestroyed()) WorldAudioManager::StopAll();
  _wakeLock.SetIsOn(false);
}

// Saving comes last, so the camera position that it stores is the one this frame has arrived at.
void GameplayState::OnUpdate() {
  if (!_isLoaded) return;

  _characterTrayFTUE->CountDownToCharacterTrayTutorial();
  _gameplaySession->GetLightingManager()->UpdateLightingAreas();
  _gameplaySession->GetWorldCameraAnimator()->OnUpdate();
  SaveInPassing();
}

void GameplayState::LateUpdate() {
  if (_isLoaded) _lock->OnUpdate();
}

void GameplayState::ExitScene() {
  // The builder tutorial holds the player here, but only in a loaded location. Without that
  // condition a failed load during the tutorial could never be left.
  if (_isLoaded && GetShowBuilderFTUE()) return;
  // Another finger has just asked for a video, whose reward would find nobody here.
  const Shared<GameVideoAdManager> videos = ManagerSystem::Instance()->GetGameVideoAdManager();
  if (videos && videos->IsVideoUnderWay()) return;

  // Posted after the refusals above, so an exit that doesn't happen isn't counted. The difference
  // is the length of the visit: entering at 60000 and leaving at 95000 gives 35000 milliseconds.
  SceneExit::Create(GetTimeSinceFirstStartAppMs() - _timeEntered, GetMapId()).Post();

  // A shop entered from location A returns to A as if through a door. An unloaded location has no
  // map to ask and goes to the world map.
  if (const Ref<PropCatalogEntry> origin = _isLoaded ? GetMap()->GetContextualShopOriginScene() : nullptr) {
    HandleInterSceneTransportRequested(origin);
  } else {
    CloseCharacterTray();
    QueueStateChange(SceneSM::Base::WorldMapState, MakeShared<WorldMapStateData>(GetMapId()));
  }
}

void GameplayState::HandleInterSceneTransportRequested(Ref<PropCatalogEntry> destination) {
  if (_gameplaySession->IsCharacterTrayActive()) CloseCharacterTray();

  const auto arrival = MakeShared<GameplayStateData>(destination);
  // The destination gets this location as its origin. TakeCameraStartX uses it there to find the
  // door that leads back, and GetSavedGame to load the child's own record.
  arrival->InterSceneOrigin = _gameplayStateData->Map;
  QueueStateChange(SceneSM::Base::GameplayState, arrival);
}

void GameplayState::LoadMiniGame(Shared<StateData> miniGameData) {
  const auto activity = miniGameData.As<MiniGameStateData>();
  // A payload of another kind throws before the tray is closed or a change is queued, so the visit
  // goes on as it was.
  if (!activity) throw NotSupportedError("MiniGame data not supported");
  if (_gameplaySession->IsCharacterTrayActive()) CloseCharacterTray();

  // The activity names its own state and travels on as that state's data.
  QueueStateChange(activity->GetState(), activity);
}

void GameplayState::OnExit() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<PersistentDataManager> persistentData = managers->GetPersistentDataManager();
  // Raised through the barrier, so that a listener that fails can't keep the save below from
  // running.
  _gameplaySession->GetGameEventBus()->OnBeforeGamePlayStateExitSave.RaiseThrough(Barrier);
  // Closed before the save, so that the tray is no longer in use when its contents are written.
  CloseCharacterTray();
  persistentData->OnExitMap(GetMapId());
  Barrier([this] { SaveGame(SaveOccasion::Exit); });  // without it the place is left all the same, as it was last saved
  // Rentals end after the save and before the write to disk, so that the persistent data includes
  // both.
  managers->GetRefundManager()->EndExpiredRentals();
  persistentData->Save();

  // What people were busy with ends now, and may load the face that they have at rest.
  _characterActionsAndEmojisController->OnExit();
  _talkbackController->OnExit();
  // Only after the save, which reads these props, and after the two controllers have let go of the
  // characters. A failed load may have left nothing to despawn.
  if (GetMap()) _gameplaySession->GetPropLifeTimeUtils()->Despawn(GetMap()->GetProp(), false, false);

  BaseState::OnExit();
  managers->GetFtueManager()->ForceEnableCanShowCharacterTrayTutorialValue();
  LevelEditorHelper::SetGameplaySession(nullptr);
  DebugCharacterActionControllerHelper::UnsetCharacterActionController();
  // From here no event of the visit reaches this screen. The connections were still live during
  // the save, and _saveInProgress kept its reports from the character handlers.
  _visitConnections.clear();
  PresentationSystem::Instance()->GetMusicManager()->SetEnabled(true);
  _lock->OnExit();
  CvLog::Report.AddMetadata("Cv", "currentMap", "");
}

// Registers the methods that buttons and transition signals call. StartCharacterAction and
// SetCharacterEmoji receive their payload as ActionData and check its type themselves.
REGISTER(GameplayState, &GameplayState::OnExitButtonClicked, &GameplayState::OnOpenCharacterTrayButtonClicked,
         &GameplayState::OnEnterBuilderButtonClicked, &GameplayState::TryEnableExitButton,
         &GameplayState::TryEnableCharacterTrayButton, &GameplayState::TryEnableBuilderButton,
         &GameplayState::StartCameraZoomInAnimation, &GameplayState::TryEnableExpandableButton,
         &GameplayState::TryEnableTalkbackButton, &GameplayState::OnTalkbackButtonClicked,
         &GameplayState::ExpandButtonPressed, &GameplayState::CollapseButtonPressed,
         &GameplayState::OnRecordButtonClicked, &GameplayState::CharacterActionsAndEmojisBigButtonPressed,
         &GameplayState::CharacterActionsAndEmojisSmallButtonPressed, &GameplayState::StartCharacterAction,
         &GameplayState::SetCharacterEmoji, &GameplayState::OnExploreIapShopButtonPressed,
         &GameplayState::OnIapShopButtonPressed, &GameplayState::OnIapOfferCreativeClickAction,
         &GameplayState::OnIapPackBuyButtonPressed, &GameplayState::OnSubscribeButtonPressed,
         &GameplayState::OnSubscriptionOfferCreativeClickAction, &GameplayState::OnIapPackBuyPressedInCharacterTray,
         &GameplayState::OnIapOfferCreativePressedInCharacterTray, &GameplayState::OpenOfferUnavailablePopup)

}  // namespace Corvane::World
