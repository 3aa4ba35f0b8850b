#pragma once

#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"

/// Questions about the game's packs that several managers ask.
namespace Corvane::World::IapPacks {

/// In authored order, variants included.
List<Ref<WorldIapPack>> GetAll();
// None for what names no pack.
Ref<WorldIapPack> FindBySuffix(const Text& suffix);
Ref<WorldIapPack> FindById(const Text& storeId);
/// None for a map that is free or unknown.
Ref<WorldIapPack> FindUnlockingPack(const Text& mapId);

/// What the pack's offer is owned by, whichever variant was bought.
std::string GetMainSuffix(Ref<WorldIapPack> pack);
/// What a sale lowers the price of. A tier is no sale, and stands for itself.
Ref<WorldIapPack> GetRegular(Ref<WorldIapPack> pack);
/// Those of its own catalog; a bundle has none.
List<Ref<CatalogEntry>> GetRewards(Ref<WorldIapPack> pack);
bool HasReward(Ref<WorldIapPack> pack, const Text& id);
/// The ids of the maps among them. Empty for a bundle and for none.
List<std::string> GetMapIds(Ref<WorldIapPack> pack);
bool IsMap(Ref<CatalogEntry> entry);
/// Whether one of the packs inside the bundle sells the same offer.
bool IsInBundle(Ref<WorldIapPack> pack, Ref<WorldIapPack> bundle);

/// Bought, given, part of a bought bundle, or lent by the subscription. A bundle is owned only through the last.
bool IsOwned(Ref<WorldIapPack> pack);
/// Bought or given, perhaps within a bundle: what the subscription lends isn't.
bool IsBought(Ref<WorldIapPack> pack);
/// Owned, or a bundle that was bought.
bool IsOwnedOrBought(Ref<WorldIapPack> pack);
/// Whether buying it would give nothing: it is owned, or a bundle of which every pack is.
bool IsAllOfItOwned(Ref<WorldIapPack> pack);

}  // namespace Corvane::World::IapPacks
