// Where the world map's buildings and buttons lead.

#include "game/screens/worldmap/WorldMapState.h"

#include "game/analytics/events/CreatorEvents.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ParentalGateManager.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/presentation/InputManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/screens/gameplay/GameplayStateData.h"
#include "game/screens/selector/CharacterSelectorStateData.h"
#include "game/screens/worldmap/BuildingComponent.h"
#include "game/screens/worldmap/WorldMapComponent.h"

namespace Corvane::World {

void WorldMapState::OnBuildingClicked(Ref<BuildingComponent> building) {
  if (IsInTransitionOut() || !PresentationSystem::Instance()->GetInputManager()->GetInputEnabled()) return;

  building->UnwrapBuilding();
  if (!building->IsBeingUnwrapped()) EnterBuilding(building);
}

void WorldMapState::EnterBuilding(Ref<BuildingComponent> building) {
  using BuildingType = BuildingComponent::BuildingType;
  _worldMapComponent->GetAnimationTransitionLocator()->SetPosition(building->GetZoomInLocator()->GetPosition());
  if (building->GetBuildingType() == BuildingType::IapShop) return QueueIapShopState("map-house", ShopSection::None);
  if (building->GetBuildingType() == BuildingType::CharacterCustomization)
    return QueueCharacterSelectorState("map-house");

  _zoomInDurationOverride = building->GetZoomInDurationOverride();
  for (const FadeInTransitionOverride& special : _fadeInTransitionOverrides) {
    if (building->GetMapId() != special._mapId) continue;

    building->PlayAdditionalTimeline();
    GetStateTransitionComponent()->SetNextTransitionOutOverride(special._timelineDirector);
    break;
  }
  QueueGameplayStateChange(building->GetMap());
}

/// A character that was made since the map was entered is shown at once, in the tray.
void WorldMapState::QueueGameplayStateChange(Ref<PropCatalogEntry> map) {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  const auto data = MakeShared<GameplayStateData>(map);
  for (const std::string& id : saved->Characters.Keys()) {
    if (!_characterIdsOnEnter.Contains(id)) data->OpenCharacterTrayOnEnter = true;
  }
  QueueStateChange(SceneSM::Base::GameplayState, data);
}

void WorldMapState::QueueCharacterSelectorState(const Text& entryPoint) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<CharacterSlotsManager> slots = managers->GetCharacterSlotsManager();
  CharacterSelectorEnter::Create(GetTimeSinceFirstStartAppMs() / 1000, entryPoint,
                                 slots->GetAmountOfUnlockedCharacterSlots(),
                                 slots->GetAmountOfPopulatedCharacterSlots())
      .Post();

  using Flow = CharacterSelectorStateData::Flow;
  const bool isFirstCharacter = managers->GetFtueManager()->ShouldAutoAddCharacterOnCharacterSelector();
  if (isFirstCharacter) FtueManager::PostFtueCompleteAnalyticsEvent(FtueManager::MapCreatorAnalyticsAction);
  QueueStateChange(SceneSM::Dialog::CharacterSelectorState,
                   MakeShared<CharacterSelectorStateData>(isFirstCharacter ? Flow::TryAddNewCharacter : Flow::Default));
}

void WorldMapState::OnSettingsButtonClicked() {
  QueueParentalGateStateChange([map = Ref<WorldMapState>(this)](const auto&...) { map->OnParentalGateSuccess(); });
}

void WorldMapState::OnParentalGateSuccess() {
  _isNextStateSettings = true;
  ManagerSystem::Instance()->GetParentalGateManager()->EnterParentalMode();
  QueueStateChange(SceneSM::Dialog::SettingsState);
}

}  // namespace Corvane::World
