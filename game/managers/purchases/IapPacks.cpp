/*
 * Finds packs in the configured group and answers what they contain and whether the player has
 * them, keeping no state of its own. Ownership goes by the offer's main suffix, so the variants of
 * one offer share an answer. Owned and bought are separate questions, because a subscription can
 * lend a pack that was never bought.
 */
#include "game/managers/purchases/IapPacks.h"

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapConfig.h"
#include "game/managers/Current.h"
#include "game/managers/inventory/InventoryManager.h"

namespace Corvane::World::IapPacks {
namespace {

Ref<WorldIapPacksGroup> GetGroup() { return ApplicationConfig::Instance()->_iapConfig->GetIapPacksGroup(); }

}  // namespace

// Makes a new list at every call, so callers may change theirs freely.
List<Ref<WorldIapPack>> GetAll() {
  List<Ref<WorldIapPack>> packs;
  for (Ref<IapPack> pack : GetGroup()->GetIapPacks()) packs.Add(pack.Cast<WorldIapPack>());
  return packs;
}

Ref<WorldIapPack> FindBySuffix(const Text& suffix) {
  return GetGroup()->GetIapPackByIdSuffix(suffix).As<WorldIapPack>();
}

Ref<WorldIapPack> FindById(const Text& storeId) { return GetGroup()->GetIapPackById(storeId).As<WorldIapPack>(); }

// An unknown map id gives none.
Ref<WorldIapPack> FindUnlockingPack(const Text& mapId) {
  const auto map = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(mapId);
  return map ? map->GetUnlockingIapPack() : nullptr;
}

// This is the key of the saved purchases. Writing and looking up must both use it, or a purchase
// made through a variant would not be found for its offer.
std::string GetMainSuffix(Ref<WorldIapPack> pack) { return pack->_iapOfferLocalData->GetMainSuffixId().ToString(); }

// A tier is returned unchanged; other packs lead to their full-price pack.
Ref<WorldIapPack> GetRegular(Ref<WorldIapPack> pack) { return pack->IsTierPack() ? pack : pack->GetFullPricePack(); }

// Covers the pack's own catalog only, not the contents of a bundle. Without a catalog the list is
// empty, so callers can loop without a check.
List<Ref<CatalogEntry>> GetRewards(Ref<WorldIapPack> pack) {
  const Ref<IapRewardsCatalog> rewards = pack->_iapOfferLocalData->_packRewardsCatalog;
  return rewards ? PresentItems(rewards->GetEntries()) : List<Ref<CatalogEntry>>();
}

bool HasReward(Ref<WorldIapPack> pack, const Text& id) {
  for (Ref<CatalogEntry> reward : GetRewards(pack)) {
    if (reward->GetId() == id) return true;
  }
  return false;
}

// Empty for none and for a bundle, even if the bundle has a catalog of its own.
List<std::string> GetMapIds(Ref<WorldIapPack> pack) {
  List<std::string> ids;
  if (!pack || pack->_iapOfferLocalData->IsBundle()) return ids;
  for (Ref<CatalogEntry> reward : GetRewards(pack)) {
    if (IsMap(reward)) ids.Add(*reward->GetId());
  }
  return ids;
}

// An entry that isn't a prop fails the conversion, and a prop that isn't a root doesn't count
// either.
bool IsMap(Ref<CatalogEntry> entry) {
  const Ref<PropCatalogEntry> prop = entry.As<PropCatalogEntry>();
  return prop && prop->IsRoot();
}

// Looks one level deep, so the contents of a bundle inside this bundle aren't found. A sale
// variant of a contained pack does match.
bool IsInBundle(Ref<WorldIapPack> pack, Ref<WorldIapPack> bundle) {
  for (Ref<WorldIapPack> inside : bundle->_iapOfferLocalData->_bundlePacks) {
    if (GetMainSuffix(inside) == GetMainSuffix(pack)) return true;
  }
  return false;
}

bool IsOwned(Ref<WorldIapPack> pack) {
  return InventoryManager::GetAllCompletedNonConsumableIapSuffixes().ContainsKey(GetMainSuffix(pack));
}

bool IsBought(Ref<WorldIapPack> pack) {
  const std::string suffix = GetMainSuffix(pack);
  return Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.ContainsKey(suffix) ||
         InventoryManager::GetBoughtSuffixes().ContainsKey(suffix);
}

bool IsOwnedOrBought(Ref<WorldIapPack> pack) { return IsBought(pack) || IsOwned(pack); }

// A bundle is judged by its contents, not by its own suffix. With A and B inside, having only A
// gives false, and having both gives true even if the bundle itself was never bought.
bool IsAllOfItOwned(Ref<WorldIapPack> pack) {
  if (!pack->_iapOfferLocalData->IsBundle()) return IsOwned(pack);
  for (const Ref<WorldIapPack> inner : pack->_iapOfferLocalData->_bundlePacks) {
    if (!IsOwnedOrBought(inner)) return false;
  }
  return true;
}

}  // namespace Corvane::World::IapPacks
