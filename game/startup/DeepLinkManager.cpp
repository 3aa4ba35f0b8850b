/*
 * Turns the id of a promoted event into one queued change of screen.
 * TryHandleStoreEventStateTransition first checks that the front screen can be left, then takes
 * the id from GetEventId and has FindDestination match it by prefix. A link to a map leads
 * straight to gameplay, while a link to a dialog leads to the world map, whose data carries the
 * dialog to open.
 */
#include "game/startup/DeepLinkManager.h"

#include "engine/core/Frame.h"
#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/remote/StoreEventPromotionData.h"
#include "game/platform/plugins/DeepLinkPlugin.h"
#include "game/presentation/BaseState.h"
#include "game/screens/gameplay/GameplayStateData.h"
#include "game/screens/selector/CharacterSelectorStateData.h"
#include "game/screens/shop/IapShopStateData.h"
#include "game/screens/worldmap/WorldMapStateData.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

bool DeepLinkManager::TryHandleStoreEventStateTransition() {
  const Shared<LayerState> front = _stateMachineManager->GetHighestActiveLayerState();
  const Ref<BaseState> screen = BaseState::Of(front);
  // These refusals come before the id is read, so a developer's id that is refused here waits for
  // the next attempt.
  if (!screen || screen->IsInTransition() || front->GetLayerIndex() > 0) return false;

  const std::optional<Destination> destination = FindDestination(GetEventId().ToString());
  // Cleared before the result is tested, so an id that leads nowhere is used up too.
  _eventIdDbg = nullptr;
  if (!destination) return false;

  screen->QueueStateChange(destination->StateId, destination->Data);
  return true;
}

void DeepLinkManager::OnResume() {
  if (_canOpenDeepLinkOnAppResume) TryHandleStoreEventStateTransition();
}

Text DeepLinkManager::GetEventId() const {
  if (!_eventIdDbg.IsNullOrEmpty()) return _eventIdDbg;
  const auto promotion = TryFromJson<Shared<StoreEventPromotionData>>(_deepLinkPlugin->GetInAppEventData().ToString());
  return promotion ? promotion->_eventId : nullptr;
}

std::optional<DeepLinkManager::Destination> DeepLinkManager::FindDestination(std::string_view eventId) const {
  constexpr std::string_view MapPrefix = "map-";
  constexpr std::string_view CharacterPrefix = "create-character-";

  // "map-Farm" looks for the catalogue entry "Farm", and "create-character-P1" hands the selector
  // the pack "P1". Case counts in both prefixes.
  if (eventId.starts_with(MapPrefix)) return FindLocation(eventId.substr(MapPrefix.size()));
  if (eventId.starts_with(CharacterPrefix)) {
    const auto selector = MakeShared<CharacterSelectorStateData>(CharacterSelectorStateData::Flow::AddOrEditCharacter);
    selector->IapId = eventId.substr(CharacterPrefix.size());
    return OverWorldMap(SceneSM::Dialog::CharacterSelectorState, selector);
  }
  if (eventId == "shop") return OverWorldMap(SceneSM::Dialog::IapShopState, MakeShared<IapShopStateData>("deep-link"));
  return std::nullopt;
}

std::optional<DeepLinkManager::Destination> DeepLinkManager::FindLocation(const Text& mapId) {
  const Ref<PropCatalogEntry> map = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(mapId);
  // The world map has a state of its own, so its catalogue entry must not open as gameplay.
  if (!map || !map->IsRoot() || mapId == "WorldMap") return std::nullopt;
  return Destination{SceneSM::Base::GameplayState, MakeShared<GameplayStateData>(map)};
}

std::optional<DeepLinkManager::Destination> DeepLinkManager::OverWorldMap(uint32_t dialogId,
                                                                          Shared<StateData> dialogData) const {
  return Destination{SceneSM::Base::WorldMapState, MakeShared<WorldMapStateData>(nullptr, dialogId, dialogData)};
}

// The static instance would otherwise outlive a reset, along with its references to the state
// machine and the plugin.
ON_RESET(Game, [] { DeepLinkManager::SetInstance(nullptr); })

}  // namespace Corvane::World
