/*
 * Matches the gifts defined in the application's config against the ids that the remote
 * configuration offers and the claims in the saved data. Claiming records the gift there and
 * passes its rewards to the InventoryManager.
 */
#include "game/managers/gifts/LimitedTimeGiftManager.h"

#include "game/analytics/events/GiftEvents.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/managers/Current.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataManager.h"

namespace Corvane::World {

LimitedTimeGiftManager::LimitedTimeGiftManager(const Shared<PersistentDataManager>& persistentDataManager,
                                               Shared<InventoryManager> inventoryManager)
    : _limitedTimeGiftData(persistentDataManager->GetDiskSavedUserData()->LimitedTimeGiftData),
      _inventoryManager(std::move(inventoryManager)) {}

ReadOnlyList<Shared<LimitedTimeGiftManager::LimitedTimeGiftDefinition>> LimitedTimeGiftManager::GetGiftDefinitions() {
  return ApplicationConfig::Instance()->GetLimitedTimeGiftConfig()->GetGiftDefinitions();
}

bool LimitedTimeGiftManager::IsLimitedTimeGiftAvailable(const Text& giftId) const {
  const auto section = Current::Section(&ConfigQ::_limitedTimeGiftConfiguration);
  // Both must hold: the id is offered now and has not been claimed. A gift withdrawn remotely is
  // unavailable even if it was never claimed.
  return PresentItems(section->_availableLimitedTimeGifts).Contains(giftId) &&
         !_limitedTimeGiftData->ClaimedLimitedTimeGifts.ContainsKey(*giftId);
}

Shared<LimitedTimeGiftManager::LimitedTimeGiftDefinition> LimitedTimeGiftManager::FindFirstAvailableGift() const {
  // With several on offer, the order of the definitions decides, not that of the remote list.
  for (auto definition : GetGiftDefinitions()) {
    if (IsLimitedTimeGiftAvailable(definition->GetGiftId())) return definition;
  }
  return nullptr;
}

Shared<LimitedTimeGiftManager::LimitedTimeGiftDefinition> LimitedTimeGiftManager::ClaimFirstAvailableGift() {
  const Shared<LimitedTimeGiftDefinition> definition = FindFirstAvailableGift();
  if (definition) ClaimGift(definition);
  return definition;
}

void LimitedTimeGiftManager::ClaimGift(const Shared<LimitedTimeGiftDefinition>& limitedTimeGiftDefinition) {
  const Text giftId = limitedTimeGiftDefinition->GetGiftId();
  WelcomeGiftClaim::Create(GetTimeSinceFirstStartAppMs(), giftId).Post();
  // Recorded before the inventory is told, because OnGiftClaimed raises OnInventoryChanged and a
  // listener may ask at once what is still available. TryAdd leaves an earlier record as it is.
  _limitedTimeGiftData->ClaimedLimitedTimeGifts.TryAdd(*giftId, true);
  _inventoryManager->OnGiftClaimed(limitedTimeGiftDefinition->GetGiftDefinition());
}

}  // namespace Corvane::World
