// What the world map shows by itself when it comes to the front: the first tour, new and bought places, a greeting.

#include "game/screens/worldmap/WorldMapState.h"

#include <algorithm>
#include <cmath>

#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/screens/worldmap/BuildingComponent.h"
#include "game/screens/worldmap/WorldMapComponent.h"

namespace Corvane::World {

void WorldMapState::PlayWhatIsDue() {
  const bool isRevealing = TryPlayReveal();
  const Text boughtId = std::exchange(Current::UserData()->NewlyBoughtScene, "");
  const bool isBusy = isRevealing || TryCelebratePurchase(boughtId);

  const Shared<FtueManager> ftue = ManagerSystem::Instance()->GetFtueManager();
  if (ftue->WasWelcomeCharacterShown()) return;
  ftue->SetWasWelcomeCharacterShown(true);
  if (!isBusy) _worldMapComponent->PlayWelcomeCharacterAnimation(GetAssetLoader());
}

bool WorldMapState::TryPlayReveal() {
  const Shared<FtueManager> ftue = ManagerSystem::Instance()->GetFtueManager();
  const Shared<ProgressionManager> progression = ManagerSystem::Instance()->GetProgressionManager();
  const Shared<DiskSavedUserData> saved = Current::UserData();

  if (ftue->IsNewBuildingsWorldMapTutorialEnabled()) {
    SkipGradualReleaseReveal();
    RevealNewBuildings();
  } else if (!ftue->IsWorldMapTutorialComplete()) {
    SkipGradualReleaseReveal();
    PlayFirstTour();
  } else if (!saved->ProgressionData->NewUnlockedMapsToAnimate.IsNullOrEmpty()) {
    if (!progression->CanPlayProgressionBuildingsAnimation()) return false;
    progression->SetCanPlayProgressionBuildingsAnimation(false);
    SkipGradualReleaseReveal();
    RevealUnlockedBuildings();
  } else {
    if (saved->GradualReleaseData->NewUnlockedMapsToAnimate.IsNullOrEmpty()) return false;
    RevealReleasedBuildings();
  }
  return true;
}

bool WorldMapState::TryCelebratePurchase(const Text& mapId) {
  const Ref<BuildingComponent> building =
      mapId.IsNullOrEmpty() ? nullptr : _worldMapComponent->GetBuildingForMap(mapId);
  if (!building || !GetStatusOf(building).IsAvailable) return false;  // it may have been given back
  AnimateThroughBuildings({building}, {.Action = &BuildingComponent::PlayNewlyBoughtTimeline});
  return true;
}

/// The buildings that wait to be revealed are simply there.
void WorldMapState::SkipGradualReleaseReveal() {
  Current::UserData()->GradualReleaseData->NewUnlockedMapsToAnimate = {};
  RefreshBuildingsLockedStatus();
}

void WorldMapState::RevealNewBuildings() {
  const Shared<GradualReleaseManager> release = ManagerSystem::Instance()->GetGradualReleaseManager();
  const Ref<NewBuildingsCatalog> catalog = CatalogIndex::Instance()->GetNewBuildingsCatalog();
  Buildings buildings;
  for (const Ref<PropCatalogEntry> map : catalog->GetEntries()) {
    const Ref<BuildingComponent> building = _worldMapComponent->GetBuildingForMap(map->GetId());
    if (!building || release->IsMapHiddenByGradualRelease(map->GetId())) continue;

    building->DisableVfxRoot();
    buildings.Add(building);
  }
  AnimateThroughBuildings(buildings, {.Action = &BuildingComponent::PlaySpawnTimeline});
}

void WorldMapState::RevealUnlockedBuildings() {
  Buildings buildings;
  for (const std::string& id :
       std::exchange(Current::UserData()->ProgressionData->NewUnlockedMapsToAnimate, {}).Keys()) {
    const Ref<BuildingComponent> building = _worldMapComponent->GetBuildingForMap(id);
    if (!building) continue;

    building->GetOwner()->SetActive(true);
    building->DisableVfxRoot();
    buildings.Add(building);
  }
  MakeAvailable(buildings);
}

void WorldMapState::RevealReleasedBuildings() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  Buildings buildings;
  for (const std::string& id :
       std::exchange(Current::UserData()->GradualReleaseData->NewUnlockedMapsToAnimate, {}).Keys()) {
    const Ref<BuildingComponent> building = _worldMapComponent->GetBuildingForMap(id);
    const bool isHidden = managers->GetGradualReleaseManager()->IsMapHiddenByGradualRelease(id) ||
                          managers->GetProgressionManager()->IsMapHiddenByProgression(id);
    if (building && !isHidden) buildings.Add(building);
  }
  MakeAvailable(buildings);
}

void WorldMapState::MakeAvailable(const Buildings& buildings) {
  for (const Ref<BuildingComponent> building : buildings) building->SendNewContentReleaseEvent();
  AnimateThroughBuildings(buildings, {.Action = &BuildingComponent::PlayBecomeAvailableTimeline});
}

void WorldMapState::PlayFirstTour() {
  constexpr float beyondLeftEnd = -1000;

  // The creator's building comes back whole with the next refresh, since no timeline will bring it.
  const Ref<BuildingComponent> creator = _worldMapComponent->GetCharacterCreatorBuilding();
  creator->GetOwner()->SetActive(false);
  for (const Ref<BuildingComponent> building : _worldMapComponent->GetBuildings()) {
    if (building != creator) building->DisableVfxRoot();
  }

  _gameplaySession->GetWorldCameraAnimator()->SetPositionX(beyondLeftEnd);
  _worldMapComponent->SyncFollowersWithCamera();
  AnimateThroughBuildings(_worldMapComponent->GetBuildings(),
                          {.Action = &BuildingComponent::PlaySpawnTimeline,
                           .OnComplete = [this] { SettleOnHome(); },
                           .StopX = _worldMapComponent->GetTutorialStopBuilding()->GetPosition().x,
                           .SkipsInitialPan = true,
                           .MaxDuration = 12,
                           .TriggerOffset = -10});
}

void WorldMapState::SettleOnHome() {
  constexpr float panSeconds = 3;
  constexpr float secondsUntilTap = 2;
  PanCameraTo(_worldMapComponent->GetTutorialSettleBuilding()->GetPosition().x, panSeconds, [this] {
    _worldMapComponent->PlayFtueAnimation();
    _ftueAutoEnterHomeTimer.Start(secondsUntilTap, /*loop=*/false);
  });
}

/// The child may have opened a dialog in the meantime.
void WorldMapState::TapHomeForPlayer() {
  if (IsInFront()) OnBuildingClicked(_worldMapComponent->GetHomeBuilding());
}

void WorldMapState::AnimateThroughBuildings(const ReadOnlyList<Ref<BuildingComponent>>& buildings,
                                            const Reveal& reveal) {
  constexpr float minDuration = 1.5f;
  constexpr float lastTriggerPoint = 0.9999f;
  // The timeline would wait for a timer that never starts.
  if (buildings.IsEmpty()) return;

  const auto xOf = [](Ref<BuildingComponent> building) { return building->GetTransform()->GetPosition().x; };
  List<Ref<BuildingComponent>> fromLeft = buildings.Clone();
  std::ranges::stable_sort(fromLeft.Items(), {}, xOf);
  const float first = xOf(fromLeft.First());
  const float last = xOf(fromLeft.Last());
  const float span = last - first;
  const float duration =
      std::max(std::min(span / _cameraAnimationBuildingsPopupSpeed, reveal.MaxDuration), minDuration);

  _spawnBuildingTimer.ClearTimedEvents();
  for (const Ref<BuildingComponent> building : fromLeft) {
    const float way = std::max(xOf(building) + reveal.TriggerOffset - first, 0.0f);
    const float point = span > 0 ? std::min(GetTimeForCurveValue(way / span), lastTriggerPoint) : 0;
    _spawnBuildingTimer.AddTimedEvent(point, [building, action = reveal.Action] {
      if (building->GetOwner()->IsActiveInHierarchy()) (building.Get()->*action)();
    });
  }

  const auto begin = [this, duration, stopX = reveal.StopX.value_or(last), onComplete = reveal.OnComplete] {
    _spawnBuildingTimer.Start(duration, /*loop=*/false);
    PanCameraTo(stopX, duration, onComplete);
  };
  const float distance = std::abs(_gameplaySession->GetWorldCameraAnimator()->GetCurrentPositionX() - first);
  const float initialDuration =
      reveal.SkipsInitialPan ? 0 : std::clamp(distance / _cameraAnimationBuildingsPopupSpeed, 1.0f, 2.0f);
  GetStateTransitionComponent()->SetNextTransitionInOverride(_newBuildingsFtueTransitionInTimeline);
  GetStateTransitionComponent()->SetTransitionInDurationOverride(initialDuration + duration);
  reveal.SkipsInitialPan ? begin() : PanCameraTo(first, initialDuration, begin);
}

void WorldMapState::PanCameraTo(float x, float duration, std::function<void()> onComplete) {
  const Shared<WorldCameraAnimator> camera = _gameplaySession->GetWorldCameraAnimator();
  const Vector2 from = camera->GetCurrentBaselinePosition();
  const Vector2 to(_worldMapComponent->GetCameraDragComponent()->ClampPositionX(x, false), from.y);
  camera->PlayHorizontalAnimation(from, to, duration, std::move(onComplete));
}

float WorldMapState::GetTimeForCurveValue(float value) {
  constexpr int halvings = 10;
  const auto& curve = ApplicationConfig::Instance()->GetGameplayConfig()->GetCameraConfig().GetPositionAnimationCurve();
  float low = 0;
  float high = 1;
  for (int i = 0; i < halvings; ++i) {
    const float middle = (low + high) / 2;
    (value <= curve.Evaluate(middle) ? high : low) = middle;
  }
  return std::abs(curve.Evaluate(low) - value) <= std::abs(curve.Evaluate(high) - value) ? low : high;
}

}  // namespace Corvane::World
