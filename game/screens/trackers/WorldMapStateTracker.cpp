/*
 * Posts the events of the world map: buildings coming into view, scenes being chosen, and taps.
 * The building events are handled by functions that need nothing from the tracker, while taps
 * arrive through the base class, which calls PostTap. The subscriptions made here end at Disable,
 * like those of the base.
 */
#include "game/screens/trackers/WorldMapStateTracker.h"

#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/managers/PlayTime.h"
#include "game/screens/worldmap/BuildingComponent.h"
#include "game/screens/worldmap/WorldMapState.h"

namespace Corvane::World {
namespace {

SceneShow::LockedStatusEnum ToLockedStatusOfBuilding(bool isAvailable) {
  return isAvailable ? SceneShow::LockedStatusEnum::Unlocked : SceneShow::LockedStatusEnum::Locked;
}

}  // namespace

WorldMapStateTracker::WorldMapStateTracker(Ref<WorldMapState> worldMapState)
    : PlayStateTracker(worldMapState, worldMapState->GetGameplaySession()) {}

void WorldMapStateTracker::Enable() {
  const Shared<GameEventBus> bus = _gameplaySession->GetGameEventBus();
  UntilDisabled(bus->OnBuildingBecameVisible.Add([](const Text& sceneName, bool isAvailable) {
    SceneShow::Create(GetTimeSinceFirstStartAppMs(), sceneName, ToLockedStatusOfBuilding(isAvailable)).Post();
  }));
  UntilDisabled(bus->OnBuildingClick.Add([](Ref<BuildingComponent> building) {
    // Only a building of the scene type that has a map counts as a selection. A locked one is
    // still posted, with its status.
    if (building->GetBuildingType() != BuildingComponent::BuildingType::Scene || !building->GetMap()) return;
    SceneSelect::Create(GetTimeSinceFirstStartAppMs(), building->GetMapId(),
                        ToLockedStatusOfBuilding(building->IsAvailable()))
        .Post();
  }));
  PlayStateTracker::Enable();
}

// The prop isn't told, only the place. The time is in whole seconds here, unlike the milliseconds
// of the building events: 12999 becomes 12.
void WorldMapStateTracker::PostTap(Ref<PropComponent>, Vector2 worldPosition) {
  const auto place =
      MakeShared<MapTappingCoordinatesData>(MakeShared<MapTapEndCoordinatesData>(worldPosition.x, worldPosition.y));
  WorldMapTap::Create(GetTimeSinceFirstStartAppMs() / 1000, MakeShared<MapTapDescriptionData>(place)).Post();
}

}  // namespace Corvane::World
