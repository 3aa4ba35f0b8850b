/*
 * Orders store packs, finds the kind of listing a pack belongs to, and spreads a colour choice
 * through a group of options. Both pack functions rest on one search through the store listings of
 * the current configuration, which runs anew at each call. The colour functions write to the
 * options and the tab that are passed in, so nothing is kept here between calls.
 */
#include "game/screens/creator/CharacterCustomizationStateUtils.h"

#include <compare>

#include "engine/assets/AssetReference.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/remote/BackendConfiguration.h"
#include "game/data/remote/IapListing.h"
#include "game/data/saved/AbTestData.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"
#include "game/screens/shop/OfferActions.h"

namespace Corvane::World {
namespace CharacterCustomizationStateUtils {
namespace {

// The defaults are the answer for an unlisted pack. A place that was found has both numbers at 0
// or above.
struct ListingPlace {
  int Listing = -1;
  int Entry = -1;
  IapStoreListingType Type = IapStoreListingType::MainStore;
};

ListingPlace FindListingPlace(Ref<WorldIapPack> pack) {
  const auto listings = PresentItems(Current::Section(&ConfigQ::_iapConfiguration)->_storeIapListings);
  // Backwards, so that the last match wins: a pack in listings 0 and 2 gets its place in listing
  // 2. Positions count within what PresentItems returns.
  for (int i = listings.Count() - 1; i >= 0; --i) {
    const auto entries = PresentItems(listings[i]->_iapListingEntries);
    for (int j = entries.Count() - 1; j >= 0; --j) {
      if (entries[j]->_iapSuffix == pack->SuffixId) return {i, j, listings[i]->_iapStoreListingType};
    }
  }
  return {};
}

}  // namespace

const CatalogIndex::CharacterCustomizationCatalogIndex& GetCatalogs() {
  return CatalogIndex::Instance()->GetCharacterCustomization();
}

bool GetOptionsTabIapBlocksEnabled() {
  return Current::UserData()->SharedAbTestData->GetIapExposureAbTestAreIapsInCharacterCreatorUiEnabled();
}

int Iap::BlockSort(const Shared<DisplayableIapBlock>& a, const Shared<DisplayableIapBlock>& b) {
  const auto rank = [](Ref<WorldIapPack> pack) {
    const ListingPlace place = FindListingPlace(pack);
    // An unlisted pack has -1 here and so comes before the listed packs of its category.
    return std::tuple(pack->_iapOfferLocalData->_mainStoreOfferCategory, place.Listing, place.Entry);
  };
  const auto order = rank(a->GetPack()) <=> rank(b->GetPack());
  // Within one category, places (1, 4) and (2, 0) are decided by the listing: 1 is less than 2,
  // which gives 0 - 1 = -1.
  return (order > 0) - (order < 0);
}

// MainStore alone doesn't tell whether the pack is listed there or nowhere.
IapStoreListingType Iap::FindListingType(Ref<WorldIapPack> pack) { return FindListingPlace(pack).Type; }

void StateManipulation::SetActiveColorVariationIndex(Shared<DisplayableOption> option, int colorVariationIndex,
                                                     Shared<CharacterCustomizationOptionsTab> tab, bool markDirty) {
  option->SetActiveColorVariationIndex(colorVariationIndex, markDirty);
  PropagateActiveColorVariationIndexToSiblingOptions(option, colorVariationIndex, tab, markDirty);
}

void StateManipulation::PropagateActiveColorVariationIndexToSiblingOptions(
    Shared<DisplayableOption> option, int colorVariationIndex, Shared<CharacterCustomizationOptionsTab> optionsTab,
    bool markDirty) {
  const Ref<CharacterOption> own = option->GetDefinition();
  for (const auto sibling : option->GetGroup()->GetOptions().Backwards()) {
    const Ref<CharacterOption> other = sibling->GetDefinition();
    // The caller has already set the option itself. Siblings with another set keep their colour,
    // as an index means something only within its own set.
    if (other == own || other->GetColorVariationSet() != own->GetColorVariationSet()) continue;
    sibling->SetActiveColorVariationIndex(colorVariationIndex, markDirty);
    optionsTab->DropLastColorVariationIndexForOption(other->GetId());
  }
}

}  // namespace CharacterCustomizationStateUtils

}  // namespace Corvane::World
