/*
 * Works out which catalog items the player may use. Init first makes every registered item
 * available, then takes away what belongs to packs not owned and gifts not claimed, and puts back
 * what was given or bought some other way. Purchases, gifts, awards and refunds afterwards change
 * that set directly, while RecalculateItems builds it anew. Rentals and badges live in the saved
 * data and are read only when a status is asked for, so a rented item need not be in the available
 * set.
 */
#include "game/managers/inventory/InventoryManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/WhileAlive.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/unlocks/AdGatedFeatureCatalog.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/platform/timing/IAppSession.h"
#include "game/platform/util/TimeUtils.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

InventoryManager::InventoryManager(const Shared<GamePurchaseManager>& gamePurchaseManager,
                                   const Shared<IAppSession>& appSession)
    : _saved(Current::UserData()),
      _itemsUnlocked(
          gamePurchaseManager->OnItemsUnlocked.Add(this, &InventoryManager::GamePurchaseManagerOnOnItemsUnlocked)) {
  // Items rented for a session end when the next one begins. Listeners are told only if there were
  // any.
  appSession->RegisterAndTriggerOnNewSessionEvent(WhileAlive(this, [this](int) {
    if (CleanupExpiredSessionItems()) OnInventoryChanged.Raise();
  }));
  // Session rentals are part of the saved data, so those of an earlier run are dropped here before
  // anyone can ask for a status.
  CleanupExpiredSessionItems();
  Init();
}

// What is available

void InventoryManager::RecalculateItems() {
  // All three must be empty before Init: Register throws on an id that it already knows, and the
  // groups would be added a second time.
  _availableItems.clear();
  _itemIdToCatalogEntry.clear();
  _characterCustomizationGroupIdToOptions.Clear();
  Init();
  OnInventoryChanged.Raise();
}

void InventoryManager::Init() {
  const auto registerAll = [this](const auto& catalog) {
    for (Ref<CatalogEntry> entry : catalog->GetEntries()) {
      if (entry) Register(entry);
    }
  };
  const Ref<CatalogIndex> catalogs = CatalogIndex::Instance();
  registerAll(catalogs->GetPropCatalog());
  // Must follow the props. RegisterCharacterOptions passes over an id that is already known,
  // whereas registerAll throws, so the other way round a shared id would fail.
  RegisterCharacterOptions();
  registerAll(catalogs->GetCharacterSlotsCatalog());
  registerAll(catalogs->GetBuilder().GetColorOptionCatalog());
  registerAll(catalogs->GetBuilder().GetPatternOptionCatalog());
  registerAll(catalogs->GetCharacterEmojiCatalog());
  registerAll(catalogs->GetCharacterActionCatalog());
  registerAll(catalogs->GetAdGatedFeatureCatalog());

  // The order matters from here on: first both removals, then the additions. An item in an
  // unclaimed gift and in a bought pack is erased by the gift loop and comes back with the pack's
  // rewards.
  RemoveWhatIsNotBought();
  for (const Text& id : GetRewardsOfGifts(false)) _availableItems.erase(id);
  // What another gift has given, or a pack that was bought, stays.
  _availableItems.merge(GetGivenItems());
  // Only packs really bought count here. An item that is also in an unclaimed gift therefore stays
  // locked for someone who has it merely through the subscription.
  _availableItems.merge(GetRewardsOfPacks(GetBoughtSuffixes()));
}

void InventoryManager::Register(Ref<CatalogEntry> entry) {
  // Ids are shared by all the catalogs, since statuses, badges and rewards are looked up by the id
  // alone.
  if (!_itemIdToCatalogEntry.emplace(entry->GetId(), entry).second) {
    throw ArgumentError(Format("An item with the same key has already been added. Key: {0}", entry->GetId()));
  }
  _availableItems.insert(entry->GetId());
}

void InventoryManager::RegisterCharacterOptions() {
  const auto& catalogs = CatalogIndex::Instance()->GetCharacterCustomization();
  // Groups come first, so that each has a list, even an empty one, before options are sorted into
  // them.
  for (Ref<CharacterCustomizationGroup> group : catalogs.GetGroupCatalog()->GetEntries()) {
    _characterCustomizationGroupIdToOptions.Add(*group->GetId(), {});
  }
  for (Ref<CharacterOption> option : catalogs.GetOptionCatalog()->GetEntries()) {
    // An option skipped here does not appear in its group's list either.
    if (_itemIdToCatalogEntry.contains(option->GetId())) continue;
    Register(option);
    if (const auto group = option->GetGroup()) _characterCustomizationGroupIdToOptions[*group->GetId()].Add(option);
  }
}

void InventoryManager::RemoveWhatIsNotBought() {
  const IdSet owned = GetAllCompletedNonConsumableIapSuffixes();
  // If packs 1 and 2 both sell a chair and only 1 is owned, the chair is in this set and survives
  // the removal of pack 2's other rewards.
  const ItemIds bought = GetRewardsOfPacks(owned);  // another pack may sell the same item
  const auto remove = [&](Ref<CatalogEntry> entry) {
    if (entry && !bought.contains(entry->GetId())) _availableItems.erase(entry->GetId());
  };

  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    if (owned.ContainsKey(IapPacks::GetMainSuffix(pack))) continue;
    // Has to stand before the subscription check: this entry is locked for a subscription that is
    // not owned as well, while its rewards are left alone.
    remove(pack->_iapOfferLocalData->_contextualShopPropCatalogEntry);
    if (pack->_iapOfferLocalData->IsSubscription()) continue;
    for (Ref<CatalogEntry> reward : IapPacks::GetRewards(pack)) remove(reward);
  }
}

InventoryManager::ItemIds InventoryManager::GetRewardsOfPacks(const IdSet& suffixes) {
  ItemIds ids;
  for (const std::string& suffix : suffixes.Keys()) {
    const Ref<WorldIapPack> pack = IapPacks::FindBySuffix(suffix);
    // Suffixes without a pack are passed over, and a subscription adds no rewards of its own. What
    // it lends comes from the other packs, which GetAllCompletedNonConsumableIapSuffixes then
    // lists.
    if (!pack || pack->_iapOfferLocalData->IsSubscription()) continue;
    for (Ref<CatalogEntry> reward : IapPacks::GetRewards(pack)) ids.insert(reward->GetId());
  }
  return ids;
}

InventoryManager::ItemIds InventoryManager::GetRewardsOfGifts(bool claimed) const {
  ItemIds ids;
  const auto add = [&](Ref<GiftDefinition> gift) {
    for (Ref<CatalogEntry> reward : gift->GetGiftRewards()) ids.insert(reward->GetId());
  };

  const Ref<ApplicationConfig> config = ApplicationConfig::Instance();
  for (Ref<GiftDefinition> gift : config->GetDailyGiftsConfig()->GetGifts()) {
    // The flag picks the claimed gifts or the unclaimed ones. An item that is in one of each turns
    // up in both results, which is why Init adds the claimed rewards after it has removed the
    // others.
    if (_saved->DailyGiftsData->ClaimedDailyGiftIds.Contains(gift->GetId()) == claimed) add(gift);
  }
  for (auto gift : config->GetLimitedTimeGiftConfig()->GetGiftDefinitions()) {
    const bool isClaimed = _saved->LimitedTimeGiftData->ClaimedLimitedTimeGifts.ContainsKey(*gift->GetGiftId());
    if (isClaimed == claimed) add(gift->GetGiftDefinition());
  }
  return ids;
}

InventoryManager::ItemIds InventoryManager::GetGivenItems() const {
  // What is collected here does not depend on packs, so neither a refund nor the end of a
  // subscription takes it away.
  ItemIds ids = GetRewardsOfGifts(true);
  for (const std::string& id : _saved->AwardedCatalogEntryIds.Keys()) ids.insert(id);
  return ids;
}

InventoryItemStatus InventoryManager::GetItemStatus(Ref<CatalogEntry> catalogEntry) const {
  return GetItemStatus(catalogEntry->GetId());
}

InventoryItemStatus InventoryManager::GetItemStatus(const Text& id) const {
  // The notification badge hides the new badge. If an item has both, the new one shows after
  // ClearNotificationBadge and stays until ClearNewBadge.
  const bool hasNotification = _saved->NotificationBadgeIds.ContainsKey(*id);
  return {.IsAvailable = _availableItems.contains(id),
          .IsRented = IsItemRented(id),
          .ShowNotificationBadge = hasNotification,
          .ShowNewBadge = !hasNotification && _saved->NewBadgeIds.ContainsKey(*id)};
}

List<Text> InventoryManager::GetAllAvailableItems() const {
  return List<Text>(std::vector<Text>(_availableItems.begin(), _availableItems.end()));
}

// Packs

IdSet InventoryManager::GetAllCompletedNonConsumableIapSuffixes() {
  // An active subscription makes every pack count as owned. Use GetBoughtSuffixes where the
  // difference between lent and bought matters.
  if (!ManagerSystem::Instance()->GetGameSubscriptionManager()->IsSubscriptionActive()) return GetBoughtSuffixes();

  IdSet suffixes;
  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) suffixes.TryAdd(IapPacks::GetMainSuffix(pack), true);
  return suffixes;
}

IdSet InventoryManager::GetBoughtSuffixes() {
  IdSet suffixes;
  for (const std::string& suffix : Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.Keys()) {
    const Ref<WorldIapPack> pack = IapPacks::FindBySuffix(suffix);
    if (!pack) continue;
    const Ref<IapOfferLocalData> offer = pack->_iapOfferLocalData;
    // A bundle stands for its packs: a saved bundle of A and B yields A and B. TryAdd copes with a
    // pack that was also bought alone.
    for (Ref<WorldIapPack> owned : offer->IsBundle() ? offer->_bundlePacks : List<Ref<WorldIapPack>>{pack}) {
      suffixes.TryAdd(*owned->SuffixId, false);
    }
  }
  return suffixes;
}

bool InventoryManager::ItemExistsInOtherOwnedPacks(const Text& rewardId) {
  return GetRewardsOfPacks(GetAllCompletedNonConsumableIapSuffixes()).contains(rewardId);
}

bool InventoryManager::IsOnlyLent(const Text& itemId) const {
  // True only through the subscription. Without an active one the first two lookups use the same
  // suffixes and cancel each other out, so the answer is false.
  return ItemExistsInOtherOwnedPacks(itemId) && !GetRewardsOfPacks(GetBoughtSuffixes()).contains(itemId) &&
         !GetGivenItems().contains(itemId);
}

bool InventoryManager::DoesUserOwnAllIaps() const {
  const Shared<GamePurchaseManager> purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  // As long as the packs are not available nothing can be said about them, and the answer is no.
  if (!purchases->GetIapPacksAvailable()) return false;

  // Looks for one pack that could still be sold to the player. Subscriptions don't count, nor do
  // packs that are not valid on the grid and in the store.
  return !CollectionExtensions::Contains(IapPacks::GetAll(), [&](Ref<WorldIapPack> pack) {
    return !pack->_iapOfferLocalData->IsSubscription() && purchases->IsIapValidOnGridAndStore(pack) &&
           !IapPacks::IsOwned(pack) && purchases->CanShowBundleMainIap(pack);
  });
}

Ref<WorldIapPack> InventoryManager::WhatIapContainsThisCharacterOption(Ref<CharacterOption> characterOption) const {
  const IdSet owned = GetAllCompletedNonConsumableIapSuffixes();
  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    // Owned packs are skipped, so the result is something left to buy. With several candidates the
    // first in the list wins, and with an active subscription there is none.
    if (owned.ContainsKey(IapPacks::GetMainSuffix(pack))) continue;
    if (IapPacks::HasReward(pack, characterOption->GetId())) return pack;
  }
  return nullptr;
}

// Giving and taking

void InventoryManager::GamePurchaseManagerOnOnItemsUnlocked(Ref<IapOfferLocalData> iapOfferLocalData) {
  // Adds exactly what RemoveWhatIsNotBought takes away for a pack, its rewards and the shop entry,
  // without a full recalculation.
  for (Ref<CatalogEntry> reward : IapPacks::GetRewards(iapOfferLocalData->_mainPack)) {
    _availableItems.insert(reward->GetId());
  }
  if (const auto shop = iapOfferLocalData->_contextualShopPropCatalogEntry) _availableItems.insert(shop->GetId());
  OnInventoryChanged.Raise();
}

void InventoryManager::OnGiftClaimed(Ref<GiftDefinition> giftDefinition) {
  for (Ref<CatalogEntry> reward : giftDefinition->GetGiftRewards()) {
    // The claim itself is recorded by the caller. Without that record the next Init would count
    // these rewards as unclaimed and lock them again.
    _availableItems.insert(reward->GetId());
    _saved->NotificationBadgeIds.Set(*reward->GetId(), true);

    // Every reward is unlocked and badged, but only skin parts and character props are queued for
    // the wardrobe, and none of a gift that skips the gift machine.
    const bool isForWardrobe = reward.As<CharacterSkinPartOption>() || reward.As<CharacterPropOption>();
    if (!isForWardrobe || giftDefinition->GetSkipGiftMachine()) continue;
    _saved->ClaimedDailyGiftWardrobeQueue.Add(reward->GetId());
    _saved->NewDailyGiftWardrobeAvailable = true;
  }
  OnInventoryChanged.Raise();
}

void InventoryManager::OnItemsAwarded(const List<Text>& rewards) {
  if (rewards.IsNullOrEmpty()) return;
  for (const Text& id : PresentItems(rewards)) {
    _availableItems.insert(id);
    // This record lets Init find the award again through GetGivenItems; the available set itself
    // is not saved.
    _saved->AwardedCatalogEntryIds.Set(*id, true);
    _saved->NotificationBadgeIds.Set(*id, true);
  }
  Current::SaveUserData();
  OnInventoryChanged.Raise();
}

void InventoryManager::OnItemRefunded(const Text& rewardId) {
  // The refunded pack must be out of the saved suffixes by now, or its own rewards would count as
  // still owned. An item that another owned pack, an active subscription, a gift or an award
  // provides is kept along with its badge.
  if (ItemExistsInOtherOwnedPacks(rewardId) || GetGivenItems().contains(rewardId)) return;
  _availableItems.erase(rewardId);
  _saved->NotificationBadgeIds.Remove(*rewardId);
}

// Badges

void InventoryManager::AddNotificationBadgesForAllItems(const List<Text>& itemsToSkip) {
  const ItemIds skipped(itemsToSkip.Items().begin(), itemsToSkip.Items().end());
  for (const Text& id : GetRewardsOfPacks(GetAllCompletedNonConsumableIapSuffixes())) {
    if (!skipped.contains(id)) _saved->NotificationBadgeIds.Set(*id, true);
  }
}

void InventoryManager::ClearNotificationBadge(Ref<CatalogEntry> catalogEntry) {
  _saved->NotificationBadgeIds.Remove(*catalogEntry->GetId());
}

void InventoryManager::ClearNewBadge(Ref<CatalogEntry> catalogEntry) {
  _saved->NewBadgeIds.Remove(*catalogEntry->GetId());
}

void InventoryManager::ClearGiftBadge() { _saved->NewDailyGiftWardrobeAvailable = false; }

void InventoryManager::ClearAllNotificationBadges(NotificationClearMode notificationClearMode) {
  const auto clearWhere = [this](auto isCleared) {
    for (const std::string& id : _saved->NotificationBadgeIds.Keys()) {
      const auto found = _itemIdToCatalogEntry.find(id);
      // Ids that no catalog knows keep their badge here, because their kind can't be told. Only
      // the mode All clears those.
      if (found != _itemIdToCatalogEntry.end() && isCleared(found->second)) _saved->NotificationBadgeIds.Remove(id);
    }
  };

  switch (notificationClearMode) {
    case NotificationClearMode::All:
      return _saved->NotificationBadgeIds.Clear();
    case NotificationClearMode::Builder:
      return clearWhere(IsBuilderEntry);
    case NotificationClearMode::CharacterCustomization:
      return clearWhere([](Ref<CatalogEntry> entry) { return entry.As<CharacterOption>() != nullptr; });
  }
  throw ArgumentError(Format("Unhandled NotificationClearMode: {0}", notificationClearMode));
}

bool InventoryManager::IsBuilderEntry(Ref<CatalogEntry> entry) {
  // Maps are props too but are not placed in the builder, so their badges outlast a clearing for
  // Builder.
  return entry.As<BuilderPaintingOption>() || (entry.As<PropCatalogEntry>() && !IapPacks::IsMap(entry));
}

// Rewarded videos

void InventoryManager::AddCharacterSlotFromRewardedVideo() {
  const int most = Current::Section(&ConfigQ::_adCharacterSlotsConfiguration)->_maxCharacterSlotsForRewardedVideos;
  // At the limit nothing is counted and nobody is told. With a limit of 2, a third video leaves
  // the count at 2.
  if (_saved->RewardedVideoCharacterSlots >= most) return;
  ++_saved->RewardedVideoCharacterSlots;
  OnInventoryChanged.Raise();
}

void InventoryManager::RentItem(Ref<CatalogEntry> itemCatalogEntry) {
  // Maps are rented for a length of time, other items until the next session.
  if (IapPacks::IsMap(itemCatalogEntry)) return RentScene(itemCatalogEntry->GetId());
  RentItemForSession(itemCatalogEntry->GetId());
}

void InventoryManager::RentScene(const Text& sceneId) {
  const Shared<RentedSceneData> rental = CollectionExtensions::GetOrCreateValue(_saved->_adRentedScenes, *sceneId);
  ++rental->RentedSections;
  // Time is counted from now and not added to what was left. Rented at 10:00 and again at 10:30, a
  // scene ends DefaultRentTime after 10:30, with two sections rented.
  rental->ExpirationTime = Clock::GetUtcNow() + DefaultRentTime;
  // Unlike the rental, this entry is not removed by CleanupExpiredScenes.
  CollectionExtensions::AddIfNotContains(_saved->_haveBeenRentedScenes, sceneId);
  OnInventoryChanged.Raise();
}

void InventoryManager::RentItemForSession(const Text& itemId) {
  if (_saved->_adSessionRentedItems.TryAdd(*itemId, true)) OnInventoryChanged.Raise();
}

bool InventoryManager::IsItemRented(const Text& itemId) const {
  if (_saved->_adSessionRentedItems.ContainsKey(*itemId)) return true;
  // For an id without a rental the lookup gives none, which HasExpired treats as over. An expired
  // scene thus stops being rented even before CleanupExpiredScenes removes it.
  return !HasExpired(_saved->_adRentedScenes.GetOrDefault(*itemId));
}

bool InventoryManager::HasExpired(const Shared<RentedSceneData>& rental) {
  return !rental || TimeUtils::IsOver(rental->ExpirationTime, DefaultRentTime);
}

bool InventoryManager::CleanupExpiredScenes() {
  const int countBefore = _saved->_adRentedScenes.Count();
  // Entries are removed inside the loop, so it runs over a clone. The result tells the caller
  // whether something went; no event is raised here.
  for (const auto& [id, rental] : _saved->_adRentedScenes.Clone()) {
    if (HasExpired(rental)) _saved->_adRentedScenes.Remove(id);
  }
  return _saved->_adRentedScenes.Count() < countBefore;
}

bool InventoryManager::CleanupExpiredSessionItems() {
  const bool hadAny = !_saved->_adSessionRentedItems.IsEmpty();
  _saved->_adSessionRentedItems.Clear();
  return hadAny;
}

}  // namespace Corvane::World
