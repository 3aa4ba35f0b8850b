#pragma once

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/remote/IapListing.h"

namespace Corvane::World {

class CharacterCustomizationOptionsTab;
class DisplayableIapBlock;
class DisplayableOption;
class WorldIapPack;

namespace CharacterCustomizationStateUtils {

const CatalogIndex::CharacterCustomizationCatalogIndex& GetCatalogs();
/// Whether the player's test group sees packs below the options of a tab.
bool GetOptionsTabIapBlocksEnabled();

namespace Iap {
/// By the kind of pack, then by its place in the store's listings. Negative when `a` comes first.
int BlockSort(const Shared<DisplayableIapBlock>& a, const Shared<DisplayableIapBlock>& b);
/// Of the last listing that names the pack; the main store when none does.
IapStoreListingType FindListingType(Ref<WorldIapPack> pack);
}  // namespace Iap

/// Options of one group that share a set of colours always show the same one.
namespace StateManipulation {
void SetActiveColorVariationIndex(Shared<DisplayableOption> option, int colorVariationIndex,
                                  Shared<CharacterCustomizationOptionsTab> tab, bool markDirty);
void PropagateActiveColorVariationIndexToSiblingOptions(Shared<DisplayableOption> option, int colorVariationIndex,
                                                        Shared<CharacterCustomizationOptionsTab> optionsTab,
                                                        bool markDirty);
}  // namespace StateManipulation

}  // namespace CharacterCustomizationStateUtils

}  // namespace Corvane::World
