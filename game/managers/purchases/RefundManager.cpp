/*
 * Withdraws what a refunded pack gave and repairs the saved world in a separate, later step. The
 * store event ends in SetShouldHandleRefund, whose saved flag is the only thing that makes
 * TryHandleRefunds do its work. Between the two, _availableBefore keeps the item list from before
 * the first refund, and NewCleaner turns it into the test for what may stay. The inventory event
 * drives the opposite way: LetPeopleComeBack compares the slots that packs give with the number
 * stored at the last cleaning.
 */
#include "game/managers/purchases/RefundManager.h"

#include <algorithm>

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/shop/IapConfig.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/managers/saving/SavedWorldCleaner.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/plugins/StorePlugin.h"

namespace Corvane::World {

RefundManager::RefundManager(Ref<IStorePlugin> storePlugin, Shared<PersistentDataManager> persistentDataManager,
                             Shared<InventoryManager> inventoryManager)
    : _persistentDataManager(std::move(persistentDataManager)),
      _inventoryManager(std::move(inventoryManager)),
      _refundReceived(storePlugin->OnIapRefundReceived.Add(this, &RefundManager::OnIapRefundReceived)),
      _inventoryChanged(_inventoryManager->OnInventoryChanged.Add(this, &RefundManager::LetPeopleComeBack)) {}

// Does nothing to the inventory while a subscription is active and its pack is refunded: the
// subscription manager takes over. An id that leads to no pack still marks the world for mending.
void RefundManager::OnIapRefundReceived(const Text& iapId) {
  const Text suffix = ApplicationConfig::Instance()->_iapConfig->GetIapPacksGroup()->IapIdToSuffix(iapId);
  const Ref<WorldIapPack> pack = suffix ? IapPacks::FindBySuffix(suffix) : nullptr;
  const auto subscriptions = ManagerSystem::Instance()->GetSubscriptionManager();
  if (pack && pack->IsSubscription() && subscriptions->IsSubscriptionActive()) return subscriptions->AskAfterRefund();

  // A second refund before the mending must not replace the list. If A went with the first refund
  // and B goes now, a new list would lack A, and the cleaner would take A for something that was
  // never available and spare it.
  if (!_persistentDataManager->GetDiskSavedUserData()->ShouldHandleRefund)
    _availableBefore = _inventoryManager->GetAllAvailableItems();
  if (pack) RefundIapPack(pack);
  SetShouldHandleRefund();
}

void RefundManager::HandleSubscriptionDeactivation() {
  // Without the list, the cleaner keeps only what is available now or is a rented place.
  _availableBefore = nullptr;
  SetShouldHandleRefund();
}

void RefundManager::RefundIapPack(Ref<WorldIapPack> pack) {
  if (pack->IsSubscription()) ManagerSystem::Instance()->GetSubscriptionManager()->DeactivateSubscription();

  const IdSet owned = _persistentDataManager->GetDiskSavedUserData()->SerializedCompletedNonConsumableIapSuffixes;
  // Remove also tells whether the suffix was there, so a pack that isn't recorded as owned takes
  // no items back.
  if (owned.Remove(IapPacks::GetMainSuffix(pack))) UpdateInventory(pack);
}

// Undoes a bundle from the inside: each part gives up its rewards by the same method before those
// of the pack itself go. A subscription has its items recalculated as a whole instead.
void RefundManager::UpdateInventory(Ref<WorldIapPack> pack) {
  if (pack->IsSubscription()) {
    _inventoryManager->RecalculateItems();
    return SetShouldHandleRefund();
  }

  for (auto part : pack->_iapOfferLocalData->_bundlePacks) UpdateInventory(part);
  for (auto reward : IapPacks::GetRewards(pack)) _inventoryManager->OnItemRefunded(reward->GetId());
}

void RefundManager::SetShouldHandleRefund() {
  // Set before OnRefund is raised, since TryHandleRefunds returns at once while the flag is false.
  _persistentDataManager->GetDiskSavedUserData()->ShouldHandleRefund = true;
  _persistentDataManager->Save();
  OnRefund.Raise();
}

void RefundManager::TryHandleRefunds() {
  const Shared<DiskSavedUserData> record = _persistentDataManager->GetDiskSavedUserData();
  if (!record->ShouldHandleRefund) return;
  CvLog::Report.LeaveBreadcrumb("Handle Refunds");
  CvLog::Report.AddMetadata("Cv", "didHandleRefunds", "true");

  // With 5 characters and 3 unlocked slots, the looks of the 2 newest are copied. With room for
  // everybody the number is zero or negative.
  const Shared<CharacterSlotsManager> slots = ManagerSystem::Instance()->GetCharacterSlotsManager();
  SavedWorldCleaner cleaner = NewCleaner(_availableBefore);
  // Before their clothes are taken off: they may wear them again when they come back.
  const auto looks = cleaner.CopyLooksOfNewestCharacters(slots->GetAmountOfPopulatedCharacterSlots() -
                                                         slots->GetAmountOfUnlockedCharacterSlots());
  cleaner.UnequipRefundedWardrobe();  // before the maps, or they would lack what nobody may wear any more
  cleaner.ResetLockedScenes();
  cleaner.LetWait(looks);
  // The mark that LetPeopleComeBack measures from: if packs give 2 slots now, people return only
  // once they give 3 or more.
  record->WaitingCharacters->SlotsOfPacks = slots->GetAmountOfSlotsOfPacks();
  cleaner.RemoveLockedItems();
  cleaner.UnequipUnavailablePaints();

  // Cleared after the last cleaning step, so that a step that throws leaves both the list and the
  // flag for another try.
  _availableBefore = nullptr;
  record->ShouldHandleRefund = false;
  _persistentDataManager->Save();
}

/// Puts waiting people into the tray, the oldest first, as far as packs have given more slots. A slot that was won by a
/// video, or left by somebody who was deleted, is for new people. No screen has heard of the new slots yet.
void RefundManager::LetPeopleComeBack() {
  const Shared<WaitingCharacters> waiting = _persistentDataManager->GetDiskSavedUserData()->WaitingCharacters;
  if (waiting->Recipes.IsEmpty()) return;
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<CharacterSlotsManager> slots = managers->GetCharacterSlotsManager();
  // The new number is stored even when it is lower, so a fall from 3 to 1 lets a later rise to 2
  // count. It also ends a nested call, should a step below change the inventory again.
  const int slotsBefore = std::exchange(waiting->SlotsOfPacks, slots->GetAmountOfSlotsOfPacks());
  if (waiting->SlotsOfPacks <= slotsBefore) return;

  // A list of its own, because the loop removes entries from Recipes. Equal creation times keep
  // the order of the map.
  const List<std::string> ids = waiting->Recipes.Keys();
  std::ranges::stable_sort(ids.Items(), std::less(), [&](const auto& id) { return waiting->Recipes[id]->CreatedAt; });
  for (const std::string& id : ids) {
    // Whoever finds no slot stays in Recipes until packs give more slots than were stored above.
    if (!slots->EmptySlotExists()) break;
    const Shared<CharacterRecipe> look = waiting->Recipes[id];
    waiting->Recipes.Remove(id);
    // Mending comes first, so that the defaults it puts in go through the availability test as
    // well.
    CharacterCustomizationManager::MendRecipe(look);
    CharacterCustomizationManager::TakeOff(look, [this](const CharacterCustomizationSlot& slot) {
      return !slot.OptionDefinitionId || !_inventoryManager->GetItemStatus(slot.OptionDefinitionId).IsAvailable;
    });
    managers->GetSaveGameManager()->CreateOrEditCharacter(id, SavedPropTree::MakeCharacter(look), nullptr);
  }
  _persistentDataManager->Save();  // whoever has given the slots may have saved already
}

void RefundManager::EndExpiredRentals() {
  // Read before the cleanup, so that the list still names the rentals that it ends.
  const List<std::string> rented = _persistentDataManager->GetDiskSavedUserData()->_adRentedScenes.Keys();
  if (!_inventoryManager->CleanupExpiredScenes()) return;
  SavedWorldCleaner cleaner = NewCleaner();
  for (const std::string& placeId : rented) Barrier([&] { cleaner.EmptyLockedPart(placeId); });
}

ClearedPlace RefundManager::ClearPlace(const Text& placeId) { return NewCleaner().ClearPlace(placeId); }

SavedWorldCleaner RefundManager::NewCleaner(const List<Text>& availableBefore) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  return {_persistentDataManager->GetDiskSavedUserData(), managers->GetSaveGameManager(),
          MakeShared<AssetLoader>(ManagerSystem::GetAssetManager()), _persistentDataManager->GetPresentationUtils(),
          [=, this](const Text& id) {
            // If A and B were available before and only A is now, A stays, B goes, and C, which
            // was not in the list, is spared. Without a list C goes too. The test holds this
            // manager by a plain pointer, so a cleaner must not outlive it.
            return id && (IsAvailableOrRentedPlace(id) || (availableBefore && !availableBefore.Contains(id)));
          }};
}

/// What else is rented serves only while the game runs: nothing of it may stay in the saved world.
bool RefundManager::IsAvailableOrRentedPlace(const Text& itemId) const {
  const InventoryItemStatus status = _inventoryManager->GetItemStatus(itemId);
  // Settles both simple cases: true for what is available, false for what is neither available nor
  // rented. Only a rental goes on to the catalog, where a root entry counts as a place.
  if (status.IsAvailable || !status.IsRented) return status.IsAvailable;
  const Ref<PropCatalogEntry> place = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(itemId);
  return place && place->IsRoot();
}

}  // namespace Corvane::World
