/*
 * Shows a pack's price and the one mark that fits its stage, and asks the store to sell the pack.
 * Buy leaves the stage alone; whoever hears the store's answer calls SetStage.
 */
#include "game/showroom/PackTile.h"

#include "engine/ui/Label.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/plugins/StorePlugin.h"

namespace Corvane::Showroom {

void PackTile::SetPrice(const std::string& price) { _price->SetText(price); }

void PackTile::SetStage(Stage stage) {
  _tag->SetActive(stage == Stage::ForSale);
  _pendingMark->SetActive(stage == Stage::Pending);
  _ownedMark->SetActive(stage == Stage::Owned);
}

void PackTile::Buy() {
  Enterprise::NativePlatformContext::GetStorePlugin()->StartBuying(_packId, "NonConsumable", "{}");
}

REGISTER(PackTile, &PackTile::Buy)

}  // namespace Corvane::Showroom
