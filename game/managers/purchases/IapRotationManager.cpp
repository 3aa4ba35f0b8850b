/*
 * Chooses the packs for the shop's top row and the one featured pack by moving saved positions
 * over groups of listing categories. Step rebuilds the groups from what can be sold at that
 * moment, moves the group position, then the position within that group. The timer goes one group
 * ahead; the queries first pass through TryGetCurrentGroupIndex, which steps only when the groups
 * no longer fit the running sales or the position is out of range. Positions live in the user's
 * saved data but the lists only in memory, so a position must be wrapped or checked before it is
 * used.
 */
#include "game/managers/purchases/IapRotationManager.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/localization/Localizer.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {
namespace {

IapRotationData& SavedRotation() { return *Current::UserData()->IapRotationData; }

/// Any saved position, as one among `count`.
int WrapRotationIndex(int64_t index, int count) { return static_cast<int>((index % count + count) % count); }

/// Moves the position under a key on by so many, 0 to only bring it into range. One that is missing begins at 0.
int MoveRotationIndex(OrderedMap<std::string, int>& indexes, const Text& key, int steps, int count) {
  // A key without a position gives 0 whatever the steps, so the first entry of a new list isn't
  // skipped. A saved one may be negative or too large: 4 and one step among 3 gives 5 % 3 = 2, and
  // -1 with no step gives (-1 + 3) % 3 = 2. `count` must not be 0.
  const std::optional<int> saved = indexes.TryGet(*key);
  const int index = saved ? WrapRotationIndex(int64_t{*saved} + steps, count) : 0;
  indexes.Set(*key, index);
  return index;
}

/// None unless a list may show it.
Shared<IapOfferData> FindRotationOffer(const Text& suffix, bool allowSpecialSaleEventPacks = true) {
  Shared<IapOfferData> offer;
  ManagerSystem::Instance()->GetGamePurchaseManager()->TryGetValidStoreIapOfferData(suffix, offer,
                                                                                    allowSpecialSaleEventPacks);
  return offer;
}

/// None for a category that is no sale, or whose sale isn't running.
Ref<IapShopSpecialSaleListingCategory> AsRunningSale(Ref<IapShopListingCategory> category) {
  const auto sale = category.As<IapShopSpecialSaleListingCategory>();
  return ManagerSystem::Instance()->GetSpecialSaleEventManager()->GetCurrentActiveEvents().Contains(sale) ? sale
                                                                                                          : nullptr;
}

bool IsSleepingSale(Ref<IapShopListingCategory> category) {
  return category.As<IapShopSpecialSaleListingCategory>() && !AsRunningSale(category);
}

/// Those of its listing, but a sale has its own, and none while it isn't running.
List<Text> GetRotationSuffixes(Ref<IapShopListingCategory> category) {
  const Shared<GamePurchaseManager> purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  List<Text> suffixes;
  if (IsSleepingSale(category)) return suffixes;
  if (const auto sale = AsRunningSale(category)) {
    for (Shared<IapListingEntry> entry : PresentItems(sale->GetIapListingEntries())) {
      if (FindRotationOffer(entry->_iapSuffix)) suffixes.Add(entry->_iapSuffix);
    }
  }
  // A running sale whose own entries yield no offer goes on to the offers of its listing type, as
  // a plain category does.
  if (!suffixes.IsEmpty()) return suffixes;

  for (Shared<IapOfferData> offer : purchases->GetStoreIapOfferData(category->GetIapStoreListingType(), true)) {
    suffixes.Add(offer->_worldIapPack->SuffixId);
  }
  return suffixes;
}

}  // namespace

bool IapRotationManager::RotationListingCategoryGroup::IsBestRotating() const {
  return _groupConfig->GetId() == BestRotatingGroupId;
}

bool IapRotationManager::RotationListingCategoryGroup::IsUpToDate() const {
  // An id that the configuration doesn't know counts as outdated too. Sales are judged by the
  // active events, so those have to be refreshed before.
  return !CollectionExtensions::Contains(_listingCategories, [this](const Text& id) {
    Ref<IapShopListingCategory> category;
    return !_groupConfig->TryGetIapShopListingCategoryById(id, category) || IsSleepingSale(category);
  });
}

// The clock

IapRotationManager::IapRotationManager() : _trackedTime(SavedRotation().IapRotationTrackedTime) {}

// Leaves the counted time alone: with 400 seconds saved and the usual limit of 600, the next timed
// step comes after 200 more.
void IapRotationManager::OnBeforeFirstStateEnter() { UpdateValidRotationSuffixesAndUpdateOfferTypeRotationIndex(); }

void IapRotationManager::OnUpdate() {
  if (_isPaused) return;
  _trackedTime += Clock::GetDeltaTime();
  if (_trackedTime < (_dbgUseCustomRotationTime ? _dbgCustomRotationTime : UpdateRotationIndexTimeInSeconds)) return;
  // The time stays above the limit meanwhile, so the step follows in the first update that finds a
  // language.
  if (!Localizer::GetSelectedLanguage()) return;  // the start still loads the offers' names
  _trackedTime = 0;
  UpdateValidRotationSuffixesAndUpdateOfferTypeRotationIndex();
}

void IapRotationManager::OnPause() {
  _isPaused = true;
  SavedRotation().IapRotationTrackedTime = _trackedTime;
}

void IapRotationManager::DisableCurrentIapRotationBanner() { SavedRotation().ShowIapBanner = false; }

// Steps

bool IapRotationManager::Step(int groupsAhead) {
  // Without packs from the store, neither the groups nor the saved positions are touched.
  if (!ManagerSystem::Instance()->GetGamePurchaseManager()->GetIapPacksAvailable()) return false;
  BuildGroups();

  IapRotationData& saved = SavedRotation();
  saved.ShowIapBanner = true;
  int& groupIndex = saved.IapListingCategoryGroupRotationIndex;
  // Wrapped after the rebuild, as the number of groups may differ from when the position was
  // saved. With 0 ahead the position stays, and only the move inside the group follows.
  groupIndex = WrapRotationIndex(int64_t{groupIndex} + groupsAhead, _validRotationCategoryGroups.Count());

  const RotationListingCategoryGroup group = _validRotationCategoryGroups[groupIndex];
  if (group.IsBestRotating()) return UpdateDefaultShopValidRotationSuffixes();
  MoveToSuffix(group, 1);
  return true;
}

// Moves the category first, then the pack position saved under the category just reached, so each
// category keeps its own place. With one step, a group at category 0 of 2 goes to 1, and if that
// one stood at pack 2 of 3, it goes on to pack 0. With 0 steps the positions are only brought into
// range. It isn't for the best-rotating group, which has no pack list under its category.
IapRotationManager::Featured IapRotationManager::MoveToSuffix(const RotationListingCategoryGroup& group, int steps) {
  IapRotationData& saved = SavedRotation();
  const List<Text> categories = group._listingCategories;
  const Text categoryId = categories[MoveRotationIndex(saved.RotationIndexByShopListingCategoryGroup,
                                                       group._groupConfig->GetId(), steps, categories.Count())];
  const List<Text> suffixes = group._validIapSuffixByListingCategory[categoryId];
  return {categoryId,
          suffixes[MoveRotationIndex(saved.RotationIndexByShopListingCategory, categoryId, steps, suffixes.Count())]};
}

// Leaves out categories without packs and groups without categories, so the lists that
// MoveToSuffix wraps against have an entry. The best-rotating group is added unchecked, so at
// least one group exists after a build.
void IapRotationManager::BuildGroups() {
  const auto authored = CatalogIndex::Instance()->GetIapShopListingCategoryConfig();
  _validRotationCategoryGroups = {};
  for (Ref<IapShopRotationListingCategoryGroup> config : authored->GetRotationListingCategoryGroups()) {
    const RotationListingCategoryGroup group{config};
    for (Ref<IapShopListingCategory> category : config->GetShopListingCategories()) {
      const List<Text> suffixes = GetRotationSuffixes(category);
      if (suffixes.IsEmpty()) continue;
      group._listingCategories.Add(category->GetId());
      group._validIapSuffixByListingCategory.Set(category->GetId(), suffixes);
    }
    if (!group._listingCategories.IsEmpty()) _validRotationCategoryGroups.Add(group);
  }
  // Its packs are those of _validDefaultShopRotationIapSuffixList.
  _validRotationCategoryGroups.Add({authored->GetBestRotatingListingCategoryGroup(), {BestRotatingListingCategoryId}});
}

// Takes the configured suffixes in order, without repeats and without packs of special sales, up
// to the configured amount. An amount of 0 leaves the list empty, and the method returns before it
// would divide by it.
bool IapRotationManager::UpdateDefaultShopValidRotationSuffixes(int steps) {
  const auto configuration = Current::Section(&ConfigQ::_iapRotationConfiguration);
  const int amount = configuration->_amountOfIapsInRotation;
  List<Text>& suffixes = _validDefaultShopRotationIapSuffixList;
  suffixes.Clear();
  for (const Text& suffix : PresentItems(configuration->_shopRotationIapSuffixes)) {
    if (suffixes.Count() >= amount || suffixes.Contains(suffix)) continue;
    if (FindRotationOffer(suffix, false)) suffixes.Add(suffix);
  }
  if (suffixes.IsEmpty()) return false;

  int& index = SavedRotation().ClampedIapRotationListIndex;
  // Wraps at the configured amount, not at the list's length, then clamps to the last entry. With
  // 6 configured and all found, steps of 3 go 0, 3, 0; with only 4 found, 2 goes to 5 and is
  // clamped to 3.
  index = static_cast<int>(std::clamp<int64_t>((int64_t{index} + steps) % amount, 0, suffixes.Count() - 1));
  return true;
}

// Whether the groups still hold

bool IapRotationManager::IsRotationPriorityListValid() const {
  // The refresh has to come first, since both checks read the active events: IsUpToDate finds the
  // sales that have ended, the search at the end those that have begun.
  const Shared<SpecialSaleEventManager> sales = ManagerSystem::Instance()->GetSpecialSaleEventManager();
  sales->RefreshCurrentActiveEvents();

  List<Text> categoryIds;
  for (const RotationListingCategoryGroup& group : _validRotationCategoryGroups) {
    if (!group.IsUpToDate()) return false;
    categoryIds.AddRange(group._listingCategories);
  }
  // A sale with nothing left to sell will never get a row, and must not hold the rotation at its start.
  return !CollectionExtensions::Contains(sales->GetCurrentActiveEvents(), [&](Ref<IapShopListingCategory> sale) {
    return !categoryIds.Contains(sale->GetId()) && !GetRotationSuffixes(sale).IsEmpty();
  });
}

bool IapRotationManager::IsIapListingCategoryGroupRotationIndexValid(int index) const {
  if (index < 0 || index >= _validRotationCategoryGroups.Count()) return false;
  const RotationListingCategoryGroup group = _validRotationCategoryGroups[index];
  return group.IsBestRotating() || group.IsUpToDate();
}

// A bought pack makes the position invalid even while the list still holds it, which leads the
// caller to rebuild the list.
bool IapRotationManager::IsDefaultShopRotationIndexValid(int index) const {
  const List<Text>& suffixes = _validDefaultShopRotationIapSuffixList;
  return index >= 0 && index < suffixes.Count() &&
         !ManagerSystem::Instance()->GetGamePurchaseManager()->IsNonConsumableIapAlreadyPurchased(suffixes[index]);
}

bool IapRotationManager::TryGetCurrentGroupIndex(int& index) {
  // A change in the sales drops the saved positions and steps anew. The second check covers a
  // position outside the groups, as when none are built yet, and steps without going a group
  // ahead.
  if (!IsRotationPriorityListValid()) {
    SavedRotation().ResetIapRotationData();
    Step(1);
  }
  const int& savedIndex = SavedRotation().IapListingCategoryGroupRotationIndex;
  if (!IsIapListingCategoryGroupRotationIndexValid(savedIndex)) Step(0);

  // A reference into the saved data, so it shows what the steps have just written. If the store
  // had no packs, there may still be no groups, hence the last range check.
  index = savedIndex;
  return index >= 0 && index < _validRotationCategoryGroups.Count();
}

// Queries

bool IapRotationManager::GetRotationFeaturedIap(Shared<IapOfferData>& offer, Text& listingCategoryId,
                                                bool retryAttempt) {
  offer = nullptr;
  listingCategoryId = nullptr;
  int groupIndex;
  if (!TryGetCurrentGroupIndex(groupIndex)) return false;

  const RotationListingCategoryGroup group = _validRotationCategoryGroups[groupIndex];
  if (group.IsBestRotating()) return GetDefaultShopRotationFeaturedIapOfferData(offer);

  const Featured featured = MoveToSuffix(group, 0);
  offer = FindRotationOffer(featured.Suffix);
  // The pack may have become unavailable since the groups were built. Step(0) rebuilds them and
  // moves on within the group at the same position; the flag allows this once, which ends the
  // recursion.
  if (!offer && !retryAttempt) return Step(0) && GetRotationFeaturedIap(offer, listingCategoryId, true);
  listingCategoryId = featured.ListingCategoryId;
  return offer != nullptr;
}

bool IapRotationManager::HasNothingLeftToFeature() {
  Shared<IapOfferData> offer;
  Text listingCategoryId;
  return !ManagerSystem::Instance()->GetGamePurchaseManager()->IsWaitingForPrices() &&
         !GetRotationFeaturedIap(offer, listingCategoryId);
}

bool IapRotationManager::GetDefaultShopRotationFeaturedIapOfferData(Shared<IapOfferData>& offer) {
  offer = nullptr;
  const int& index = SavedRotation().ClampedIapRotationListIndex;
  // Two steps, not three: when the bought pack drops out of the rebuilt list, those behind it move
  // up by one. From A in A B C D E, with A gone, two steps from position 0 reach D, three places
  // on from A.
  if (!IsDefaultShopRotationIndexValid(index) &&
      !UpdateDefaultShopValidRotationSuffixes(MaxBestRotatingOffersShown - 1)) {
    return false;
  }
  offer = FindRotationOffer(_validDefaultShopRotationIapSuffixList[index]);
  return offer != nullptr;
}

List<ListingCategoryOffers> IapRotationManager::GetShopTopRowOffersByListingCategory() {
  List<ListingCategoryOffers> row;
  int first;
  if (!TryGetCurrentGroupIndex(first)) return row;

  const List<RotationListingCategoryGroup> groups = _validRotationCategoryGroups;
  // Begins with the current group and goes round: with 3 groups and position 1 the order is 1, 2,
  // 0.
  for (int i = 0; i < groups.Count(); ++i) AddRotationGroupToTopRowList(groups[(first + i) % groups.Count()], row);
  return row;
}

void IapRotationManager::AddRotationGroupToTopRowList(const RotationListingCategoryGroup& group,
                                                      List<ListingCategoryOffers>& row) {
  const List<Text> ids = group._listingCategories;
  // No steps, so the row begins with the category at which the rotation stands.
  const int first = MoveRotationIndex(SavedRotation().RotationIndexByShopListingCategoryGroup,
                                      group._groupConfig->GetId(), 0, ids.Count());
  for (int i = 0; i < ids.Count(); ++i) {
    const Text id = ids[(first + i) % ids.Count()];
    ListingCategoryOffers part;
    if (id == BestRotatingListingCategoryId) {
      part.Offers = GetBestRotatingOffers();
    } else {
      for (const Text& suffix : group._validIapSuffixByListingCategory[id]) {
        if (const Shared<IapOfferData> offer = FindRotationOffer(suffix)) part.Offers.Add(offer);
      }
    }
    if (!part.Offers.IsEmpty() && group._groupConfig->TryGetIapShopListingCategoryById(id, part.Category))
      row.Add(part);
  }
}

List<Shared<IapOfferData>> IapRotationManager::GetBestRotatingOffers() {
  int& index = SavedRotation().ClampedIapRotationListIndex;
  const int featuredIndex = index;
  Shared<IapOfferData> featured;
  GetDefaultShopRotationFeaturedIapOfferData(featured);  // it brings list and position up to date

  const List<Text>& suffixes = _validDefaultShopRotationIapSuffixList;
  List<Shared<IapOfferData>> offers;
  // Goes round from the position and passes over offers that can't be found, trying each entry at
  // most once: at 4 of 5 the order is 4, 0, 1. An empty list makes no pass, so nothing is divided
  // by 0.
  for (int i = 0; i < suffixes.Count() && offers.Count() < MaxBestRotatingOffersShown; ++i) {
    if (const auto offer = FindRotationOffer(suffixes[(index + i) % suffixes.Count()])) offers.Add(offer);
  }
  index = featuredIndex;
  return offers;
}

}  // namespace Corvane::World
