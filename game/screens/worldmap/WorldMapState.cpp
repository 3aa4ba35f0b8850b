#include "game/screens/worldmap/WorldMapState.h"

#include "engine/core/Clock.h"
#include "engine/device/Application.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/audio/MapAmbienceComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/CameraSplineFollower.h"
#include "game/Gameplay/camera/FollowCameraComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/analytics/performance/PerformanceTracker.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/monetization/ads/VideoAdManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/timing/AppSession.h"
#include "game/presentation/MusicManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/StateTransitionObserver.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "game/screens/worldmap/BuildingComponent.h"
#include "game/screens/worldmap/TooltipUiController.h"
#include "game/screens/worldmap/WorldMapComponent.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void WorldMapState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  HookTimers();
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<DiskSavedUserData> saved = Current::UserData();
  if (GameVideoAdManager::AreVideoAdsEnabled()) managers->GetVideoAdManager()->TryLoadFirstRewardedVideoAd();
  SpawnMap();
  PlaceCamera();
  _privacyPolicy->SetActive(!saved->CoverPageData->GetShowCoverPage() &&
                            managers->GetAppSession()->GetSessionId() < FirstSessionWithoutPrivacyPolicy);
  managers->GetRefundManager()->TryHandleRefunds();
  RefreshBuildingsLockedStatus();
  _characterIdsOnEnter = saved->Characters.Keys();

  if (stateData) {
    const auto data = stateData.As<WorldMapStateData>();
    if (!data) throw InvalidCastError();
    FollowStateData(*data);
  }
  TryShowRateUsPopUp();
}

void WorldMapState::HookTimers() {
  _spawnBuildingTimer.OnComplete.Add(this, [this] { _newBuildingsFtueTransitionInTimeline->GetPlayer()->Play(); })
      .Keep();
  _tooltipShowDelayTimer.OnComplete.Add(this, &WorldMapState::TryShowTooltip).Keep();
  _ftueAutoEnterHomeTimer.OnComplete.Add(this, &WorldMapState::TapHomeForPlayer).Keep();
}

void WorldMapState::SpawnMap() {
  _gameplaySession = GameplaySessionFactory::New(GetAssetLoader(), _touchManager);
  _gameplaySession->SetWorldCamera(_worldCamera);
  _gameplaySession->SetMapID(WorldMapPropCatalogEntryId);

  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  const Ref<PropCatalogEntry> map = catalog->FindEntry(WorldMapPropCatalogEntryId);
  if (!map) throw ArgumentError("Unable to get prop with ID: WorldMap");
  _worldMapComponent =
      _gameplaySession->GetPropLifeTimeUtils()->Spawn(map->GetPrefabReference())->GetTag<WorldMapComponent>();
}

void WorldMapState::PlaceCamera() {
  _worldMapComponent->CameraStartPositionSetup(Current::UserData()->WorldMapCameraPositionX);
  for (Ref<Transform> mark : _cameraLocatorsToClamp) {
    mark->SetPosition(_worldMapComponent->GetCameraDragComponent()->ClampVector3XPosition(mark->GetPosition(), false));
  }
}

void WorldMapState::FollowStateData(const WorldMapStateData& data) {
  _isUsedAsDeepLinkTransitionProxy = data.DeepLinkEnter;
  if (data.DeepLinkEnter) {
    GetStateTransitionComponent()->SetSkipNextTransitionOut(true);
    QueueStateChange(data.DeepLinkStateToEnter, data.DeepLinkStateToEnterData);
    return;
  }

  for (Ref<BuildingComponent> building : _worldMapComponent->GetBuildings()) {
    if (!data.LastMapId || building->GetMapId() != data.LastMapId) continue;

    _worldMapComponent->GetAnimationTransitionLocator()->SetPosition(building->GetZoomOutLocator()->GetPosition());
    return;
  }
}

void WorldMapState::RefreshBuildingsLockedStatus() {
  using BuildingType = BuildingComponent::BuildingType;
  for (Ref<BuildingComponent> building : _worldMapComponent->GetBuildings()) {
    const BuildingType type = building->GetBuildingType();
    building->GetOwner()->SetActive(
        type != BuildingType::CharacterCustomization ||
        !ManagerSystem::Instance()->GetProgressionManager()->IsCharacterSelectorBuildingHidden());
    if (type == BuildingType::Scene && building->GetMap()) building->SetBuildingLocked(GetStatusOf(building));
  }
}

BuildingStatus WorldMapState::GetStatusOf(Ref<BuildingComponent> building) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const InventoryItemStatus item = managers->GetInventoryManager()->GetItemStatus(building->GetMap());
  const bool isUnreleased = managers->GetGradualReleaseManager()->IsMapHiddenByGradualRelease(building->GetMapId());
  return {.IsAvailable = item.IsAvailable,
          .IsRented = item.IsRented,
          .ShowNotificationBadge = item.ShowNotificationBadge,
          .ShowNewBadge = item.ShowNewBadge && !isUnreleased,
          .IsLockedByGradualRelease = isUnreleased,
          .IsLockedByProgression = managers->GetProgressionManager()->IsMapHiddenByProgression(building->GetMapId()),
          .ShowNewGiftBadge = Current::UserData()->NewDailyGiftWardrobeAvailable};
}

void WorldMapState::OnWillBringToFront() {
  if (_isUsedAsDeepLinkTransitionProxy) return;

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const double start = Clock::GetRealTime();
  Application::ReleaseUnreferencedAssets();
  managers->GetPerformanceTracker()->TrackScreenTransition("UnloadUnusedAssets", Clock::GetRealTime() - start);

  managers->GetProgressionManager()->CheckNewUnlockedMaps();
  RefreshBuildingsLockedStatus();
  _touchManager->SetEnabled(false);
  _gameplaySession->GetGameEventBus()->RegisterToPropPointerEvents(_touchManager);
  _worldMapComponent->GetMapAmbienceComponent()->SetEnabled(true);
  _hasShownWhatIsDue = false;
}

void WorldMapState::OnTransitionInStarted() {
  // An ad or the question for a rating may be about to cover it. It comes in anew after that.
  const Ref<StateMachineManager> machine = GetSceneStateMachineManager();
  const bool canBeSeen = machine->GetHighestActiveLayerState() == GetLayerState() && !machine->IsAnyStateQueued();
  if (canBeSeen && !std::exchange(_hasShownWhatIsDue, true)) PlayWhatIsDue();
}

void WorldMapState::OnTransitionInCompleted() {
  SubscribeToPopups();
  if (!PresentationSystem::Instance()->GetStateTransitionObserver()->IsAnyStateInTransition()) {
    _buildingClicked =
        _gameplaySession->GetGameEventBus()->OnBuildingClick.Add(this, &WorldMapState::OnBuildingClicked);
  }
  TryShowTooltipWithDelay();
  // Behind a dialog that is opening already, the map takes no fingers.
  _touchManager->SetEnabled(!IsInTransitionOut());
}

void WorldMapState::OnTransitionOutStarted() {
  if (const Ref<FollowCameraComponent> greeter = _worldMapComponent->GetZibFollowCameraComponent())
    greeter->SetFollowActive(false);
  _gameplaySession->GetGameEventBus()->UnregisterFromPropPointerEvents();
  if (std::exchange(_isNextStateSettings, false)) _purchases.Stop(/*exitParentalMode=*/false);
  _buildingClicked.Disconnect();
  _supportMessagePending.Disconnect();
  _tooltipUi->Hide();
  _tooltipShowDelayTimer.Stop();
  _touchManager->SetEnabled(false);
  if (WillStateBeDestroyed())
    PresentationSystem::Instance()->GetMusicManager()->StopMusicIfTrigger(GetMusicState(), StopMusicTrigger::OnExit);
}

void WorldMapState::OnDidSendToBack() {
  if (_worldMapComponent) _worldMapComponent->GetMapAmbienceComponent()->SetEnabled(false);
  if (!std::exchange(_isUsedAsDeepLinkTransitionProxy, false))
    ManagerSystem::Instance()->GetFtueManager()->FinishWorldMapTutorial();
}

void WorldMapState::OnExit() {
  BaseState::OnExit();
  _gameplaySession->GetPropLifeTimeUtils()->Despawn(_worldMapComponent->GetProp(), false, false);
  CvLog::Report.AddMetadata("Cv", "currentMap", "");
}

void WorldMapState::OnUpdate() {
  if (!_worldMapComponent) return;

  _gameplaySession->GetLightingManager()->UpdateLightingAreas();
  _gameplaySession->GetWorldCameraAnimator()->OnUpdate();
  for (SimpleTimer* timer : {&_spawnBuildingTimer, &_tooltipShowDelayTimer, &_ftueAutoEnterHomeTimer})
    timer->Update(Clock::GetDeltaTime());
}

/// A film would be lost with the game.
void WorldMapState::OnBackButtonPressed() {
  const Ref<VideoRecorderManager> recorder = VideoRecorderManager::Instance();
  const bool isFilming = recorder && (recorder->IsCountingDown() || recorder->IsRecording());
  isFilming ? recorder->HandleStopButtonClicked() : AppPlugin::ApplicationQuit();
}

/// The banner's gift or sale may be yesterday's by now.
void WorldMapState::OnResume() {
  _tooltipUi->Hide();
  TryShowTooltipWithDelay();
}

void WorldMapState::StartCameraZoomInAnimation() {
  const Vector3 position = _worldCamera->GetTransform()->GetLocalPosition();
  const float size = _worldCamera->GetOrthographicSize();
  _worldMapComponent->GetSunMoonCameraFollower()->SetEnabled(false);
  Current::UserData()->WorldMapCameraPositionX = position.x;
  _gameplaySession->GetWorldCameraAnimator()->PlayAnimation(
      position, _worldMapComponent->GetAnimationTransitionLocator()->GetPosition(), size,
      size * _cameraZoomOrthographicSizeMultiplier, GetZoomInDuration(), nullptr);
}

void WorldMapState::StartCameraZoomOutAnimation() {
  const Ref<CameraSplineFollower> sunAndMoon = _worldMapComponent->GetSunMoonCameraFollower();
  const float size = _worldCamera->GetOrthographicSize();
  sunAndMoon->SetEnabled(false);
  _gameplaySession->GetWorldCameraAnimator()->PlayAnimation(
      _worldMapComponent->GetAnimationTransitionLocator()->GetPosition(), _worldCamera->GetTransform()->GetPosition(),
      size * _cameraZoomOrthographicSizeMultiplier, size, _zoomInDuration,
      [sunAndMoon] { sunAndMoon->SetEnabled(true); });
}

REGISTER(WorldMapState::FadeInTransitionOverride)
REGISTER(WorldMapState, &WorldMapState::StartCameraZoomInAnimation, &WorldMapState::StartCameraZoomOutAnimation,
         &WorldMapState::OnSettingsButtonClicked, &WorldMapState::OnCharacterSelectorButtonClicked,
         &WorldMapState::OnIapShopButtonClicked, &WorldMapState::TryShowTooltipWithDelay,
         &WorldMapState::OnTooltipDailyGiftBannerClicked, &WorldMapState::OnTooltipSubscriptionBannerClicked,
         &WorldMapState::OnTooltipIapPackBannerClicked)

}  // namespace Corvane::World
