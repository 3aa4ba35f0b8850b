/*
 * Links the framework's purchase queue to the game's saved records and to the screen in front.
 * StartBuying hands a valid pack to the framework; the purchase comes back through
 * OnNonConsumablePurchaseBought, which records and rewards it, while StartBuyingFeedback handles
 * the result for the screen that asked. The bool from OnNonConsumablePurchaseBought decides
 * whether the purchase counts as dealt with. Rewards and refreshes both depend on the callbacks
 * set by SubscribeToUiActions. The suffix tables are rebuilt whenever the store's packs or the
 * remote configuration change, and the queries read them.
 */
#include "game/managers/purchases/GamePurchaseManager.h"

#include "engine/core/Format.h"
#include "engine/core/WhileAlive.h"
#include "game/analytics/events/ShopEvents.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ParentalGateManager.h"
#include "game/managers/PlayTime.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/monetization/purchases/PurchaseManager.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/states/StateMachineManager.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {
namespace {

// A restore isn't started from an offer's screen, so the name of the highest active state is sent
// as the place. The offer must not be none, because it is dereferenced.
void SendPurchaseRestoreEvent(const Shared<IapOfferData>& offer) {
  const auto front = ManagerSystem::Instance()->GetStateMachineManager()->GetHighestActiveLayerState();
  IapItemItemComplete::Create(GetTimeSinceFirstStartAppMs(), front->GetCurrentStateName(), offer->_worldIapPack->Id,
                              IapAnalyticsUtils::GetIapDescriptionData(offer, "RestorePurchase"))
      .Post();
}

}  // namespace

// No screen has subscribed yet while this runs, so a refresh that a handler asks for from here
// only marks itself as due.
GamePurchaseManager::GamePurchaseManager(Shared<PurchaseManager<WorldIapPack>> purchaseManager)
    : _purchaseManager(std::move(purchaseManager)) {
  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) _iapSuffixIdToWorldIapPack.Add(pack->SuffixId, pack);

  const auto managers = ManagerSystem::Instance();
  managers->GetGameBackendConfigurationManager()->RegisterAndTriggerBackendConfigurationChanged(
      this, [this](const auto&) { OnBackendConfigurationChanged(); });
  _purchaseManager->RegisterAndTriggerPurchasePacksChanged(WhileAlive(this, &GamePurchaseManager::OnIapPacksChanged));
  _purchaseManager->RegisterNonConsumablePurchaseBought(
      WhileAlive(this, &GamePurchaseManager::OnNonConsumablePurchaseBought));
  _storeAnswered = _purchaseManager->StoreAnswered.Add(this, [this](Ref<IapPack> pack, PurchaseFinishStatus status) {
    OnStoreAnswered(pack.Cast<WorldIapPack>(), status);
  });
  // The direction of the change is ignored: losing the connection also looks for missing store
  // data and refreshes the shop.
  _networkReachabilityChanged = managers->OnNetworkReachabilityChange.Add(this, [this](bool) {
    _purchaseManager->LoadMissingStoreData();
    TryRefreshIapUi(true);
  });
  // Goes straight to the framework. This class's own RestorePurchasesOniOS would also reset
  // DidStartBuyingAtLeastOnce and save.
  if (managers->GetPersistentDataManager()->MayLackPurchases()) _purchaseManager->RestorePurchasesOniOS();
}

// Builds the table anew, so a row that the new configuration lacks doesn't linger. The first row
// of a suffix wins: of rows a, b, a the third is reported and left out.
void GamePurchaseManager::OnBackendConfigurationChanged() {
  _iapSuffixIdToIapOfferConfiguration.Clear();
  for (auto row : PresentItems(Current::Section(&ConfigQ::_iapConfiguration)->_iapOfferConfigurations)) {
    if (row->_iapSuffixId.IsNullOrEmpty()) {
      CvLog::Report.NotifyException(InvalidDataError("An offer configuration without a suffix is left out."));
    } else if (!_iapSuffixIdToIapOfferConfiguration.TryAdd(row->_iapSuffixId, row)) {
      CvLog::Report.NotifyException(
          InvalidDataError(Format("A second offer configuration of {0} is left out.", row->_iapSuffixId)));
    }
  }
}

// The list replaces the former one as a whole, so a pack that is missing from it stops being
// valid, and an empty list makes GetIapPacksAvailable false again.
void GamePurchaseManager::OnIapPacksChanged(const List<ValidPack>& packs) {
  _validPurchasePacksBySuffixId.Clear();
  for (ValidPack valid : packs) _validPurchasePacksBySuffixId.Set(valid->IapPack->SuffixId, valid);
  TryRefreshIapUi(true);
}

// The screen in front

void GamePurchaseManager::SubscribeToUiActions(RefreshAction refreshIapViewsAction,
                                               WillGetRewardedAction willGetRewardedUiAction) {
  // Both callbacks must be set before the calls below: the refresh needs the first, and
  // OnNonConsumablePurchaseBought turns a new purchase down while the second is empty.
  _refreshIapUisAction = std::move(refreshIapViewsAction);
  _willGetRewardUiAction = std::move(willGetRewardedUiAction);
  // False, since a new screen needs this only for a refresh that was missed while none was
  // subscribed.
  TryRefreshIapUi(false);
  _purchaseManager->HandlePendingPurchaseQueue();
}

// Afterwards refreshes only become due, and a purchase that still has to be rewarded is answered
// with false.
void GamePurchaseManager::UnsubscribeFromUiActions(bool exitParentalMode) {
  _refreshIapUisAction = nullptr;
  _willGetRewardUiAction = nullptr;
  if (exitParentalMode) ManagerSystem::Instance()->GetParentalGateManager()->ExitParentalMode();
}

// The flag is only ever added to here, so passing false can't cancel a refresh that is due. For
// example, true without a screen sets it and returns; the later false from SubscribeToUiActions
// finds it set and refreshes once.
void GamePurchaseManager::TryRefreshIapUi(bool setDueToRefresh) {
  _iapUiDueToRefresh |= setDueToRefresh;
  const RefreshAction refresh = _refreshIapUisAction;  // it may unsubscribe
  if (!_iapUiDueToRefresh || !refresh) return;
  // Cleared before the call. If the callback unsubscribes and then causes another change, the flag
  // is set again for the next screen; clearing it afterwards would lose that refresh.
  _iapUiDueToRefresh = false;
  refresh();
}

// Calls a copy, as TryRefreshIapUi does, because the callback may unsubscribe while it runs.
// Without a screen nothing happens.
void GamePurchaseManager::ShowReward(const Shared<IapOfferData>& offer) const {
  if (const WillGetRewardedAction show = _willGetRewardUiAction) show(offer);
}

// Queries

bool GamePurchaseManager::IsWaitingForPrices() const {
  return !GetIapPacksAvailable() && !Publishing::IsSubscriptionBasedGroup();
}

// The suffix is looked up as given, without the step from a variant to its offer's main suffix
// that IapPacks::IsOwned takes. An absent suffix counts as not purchased.
bool GamePurchaseManager::IsNonConsumableIapAlreadyPurchased(const Text& iapSuffix) const {
  return iapSuffix && InventoryManager::GetAllCompletedNonConsumableIapSuffixes().ContainsKey(*iapSuffix);
}

// Matches by offer rather than by pack, so a payment pending for a sale variant also answers true
// for the regular pack.
bool GamePurchaseManager::IsIapPurchasePendingConfirmation(Ref<WorldIapPack> pack) const {
  return CollectionExtensions::Contains(_packsPendingPurchaseConfirmation, [&](Ref<WorldIapPack> pending) {
    return DoIapPacksBelongTogether(pending, pack);
  });
}

// The saved set also holds the suffix of an active subscription, so a subscriber counts as paid
// without the store plugin being asked.
bool GamePurchaseManager::IsPaidUser() const {
  return !Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.IsEmpty() ||
         NativePlatformContext::GetStorePlugin()->IsPaidUser();
}

bool GamePurchaseManager::GetIapInfo(Ref<WorldIapPack> iapPack, IapInfo& iapInfo) const {
  if (!iapPack) ThrowArgumentNull("iapPack");
  // Reset before the lookup, so a caller that reuses its struct doesn't keep the prices of another
  // pack after a false.
  iapInfo = {};
  const ValidPack valid = _validPurchasePacksBySuffixId.GetOrDefault(iapPack->SuffixId);
  if (!valid) return false;

  const StoreIapPack& store = *valid->StoreIapPack;
  iapInfo = {store.FormattedPrice, store.Price, store.FormattedIntroductoryPrice, store.IntroductoryPrice};
  return true;
}

// Tests for none first, because GetIapInfo throws on it.
std::optional<float> GamePurchaseManager::FindPrice(Ref<WorldIapPack> pack) const {
  IapInfo info;
  return pack && GetIapInfo(pack, info) ? std::optional(info.Price) : std::nullopt;
}

Ref<WorldIapPack> GamePurchaseManager::FindValidPack(const Text& iapSuffix) const {
  const ValidPack valid = _validPurchasePacksBySuffixId.GetOrDefault(iapSuffix);
  return valid ? valid->IapPack : nullptr;
}

// Buying

void GamePurchaseManager::StartBuying(Ref<WorldIapPack> iapPack, const Text& screenId) {
  // OnNonConsumablePurchaseBought reads this to choose between the reward view and the
  // announcement of a restore.
  Current::UserData()->DidStartBuyingAtLeastOnce = true;
  if (!iapPack) ThrowArgumentNull("iapPack");

  const ValidPack valid = _validPurchasePacksBySuffixId.GetOrDefault(iapPack->SuffixId);
  if (!valid) {
    throw ArgumentError(
        Format("Can't start buying, IapPack {0} is not available! Use IsIapPackAvailable first.", iapPack->SuffixId));
  }
  // Judged by the main suffix, so owning the regular pack also rules out buying its sale variant.
  if (IapPacks::IsOwned(iapPack)) {
    throw ArgumentError(Format("Can't start buying, IapPack {0} was already purchased.", iapPack->SuffixId));
  }

  // Entered only after the checks: leaving it is up to the handlers of the store's answer, and
  // none would come after a throw.
  ManagerSystem::Instance()->GetParentalGateManager()->EnterParentalMode();
  // The lambda copies screenId, which is only a reference here, since the answer may arrive after
  // the caller's text is gone.
  _purchaseManager->StartBuying(valid, {screenId, TriggerEnum::Undefined},
                                WhileAlive(this, [this, screenId](Ref<WorldIapPack> pack, PurchaseFinishStatus status) {
                                  StartBuyingFeedback(pack, screenId, status);
                                }));
}

// Keeps the list of pending payments. Pending adds the pack once; another status removes it, and
// if it wasn't listed nothing has changed and no refresh is needed. Pending followed by Success
// thus refreshes twice, a Canceled on its own not at all.
void GamePurchaseManager::OnStoreAnswered(Ref<WorldIapPack> pack, PurchaseFinishStatus status) {
  if (status == PurchaseFinishStatus::Pending) {
    CollectionExtensions::AddIfNotContains(_packsPendingPurchaseConfirmation, pack);
  } else if (!_packsPendingPurchaseConfirmation.Remove(pack)) {
    return;
  }
  TryRefreshIapUi(true);
}

// Gives no rewards; those come from OnNonConsumablePurchaseBought. The item id is empty in the
// events when no offer can be made for the pack.
void GamePurchaseManager::StartBuyingFeedback(Ref<WorldIapPack> pack, const Text& screenId,
                                              PurchaseFinishStatus purchaseFinishStatus) {
  Shared<IapOfferData> offer;
  const Text itemId = TryGetIapOfferData(pack, offer) ? offer->_worldIapPack->Id : Text();

  switch (purchaseFinishStatus) {
    case PurchaseFinishStatus::Canceled:
    case PurchaseFinishStatus::Failed:
      ManagerSystem::Instance()->GetParentalGateManager()->ExitParentalMode();
      IapItemItemFail::Create(screenId, itemId).Post();
      break;
    case PurchaseFinishStatus::Success:
      ManagerSystem::Instance()->GetParentalGateManager()->ExitParentalMode();
      TryRefreshIapUi(true);
      break;
    case PurchaseFinishStatus::Pending:
      IapItemItemPending::Create(screenId, itemId, "manual").Post();
      break;
  }
}

// With the flag cleared, purchases that come back are announced as restored instead of shown as
// new rewards. It is saved so that this also holds for those arriving after a restart, until
// StartBuying sets it again.
void GamePurchaseManager::RestorePurchasesOniOS() {
  Current::UserData()->DidStartBuyingAtLeastOnce = false;
  Current::SaveUserData();
  _purchaseManager->RestorePurchasesOniOS();
}

// Rewarding

bool GamePurchaseManager::OnNonConsumablePurchaseBought(Ref<WorldIapPack> pack) {
  // Comes before the early returns below, so parental mode ends whatever the answer to the
  // framework is.
  ManagerSystem::Instance()->GetParentalGateManager()->ExitParentalMode();
  // The framework gives a subscription as soon as the server no longer names the end of an earlier one.
  if (pack->IsSubscription()) return false;
  // This path needs no screen, because nothing new is unlocked or shown.
  if (IapPacks::IsOwnedOrBought(pack)) {
    // The subscription may only have lent it, or a bundle that will be refunded has given it.
    const IdSet bought = Current::UserData()->SerializedCompletedNonConsumableIapSuffixes;
    // Puts the pack among the player's own purchases. TryAdd is false when it is there already,
    // and then there is nothing to save.
    if (bought.TryAdd(IapPacks::GetMainSuffix(pack), true)) Current::SaveUserData();
    return Current::CanSaveUserData();
  }
  // Nothing has been recorded up to here, so the purchase can go through all the steps below when
  // the queue is handled for the next screen.
  if (!_willGetRewardUiAction) return false;

  ManagerSystem::Instance()->GetProgressionManager()->IapPurchased(pack);
  // Done before UnlockRewardsForIap, whose refresh would otherwise still find the pack pending.
  _packsPendingPurchaseConfirmation.Remove(pack);
  UnlockRewardsForIap(pack, true, true);

  const Shared<IapOfferData> offer = GetPurchasedIapOfferData(pack);
  Current::UserData()->DidStartBuyingAtLeastOnce ? ShowReward(offer) : AnnounceRestoredPurchase(offer);
  return Current::CanSaveUserData();  // else the store is to send it again
}

// The exchange returns the old flag while setting it. If five purchases are restored and the flag
// was false, the first shows the general pop-up and all five send an event.
void GamePurchaseManager::AnnounceRestoredPurchase(const Shared<IapOfferData>& offer) {
  if (!std::exchange(Current::UserData()->AlreadyShownPurchasesRestoredPopup, true)) ShowReward(nullptr);
  SendPurchaseRestoreEvent(offer);
}

// Searches all configured packs, not just the valid ones, so a pack can be given without store
// data.
void GamePurchaseManager::TryToUnlockRewardsForIapSuffix(const Text& iapSuffix, bool shouldShowNotification) {
  const Ref<WorldIapPack> pack = _iapSuffixIdToWorldIapPack.GetOrDefault(iapSuffix);
  if (pack) UnlockRewardsForIap(pack, shouldShowNotification, true);
}

// The suffix is recorded first, so listeners of both events already find the pack bought. For a
// bundle only its own suffix is recorded, not those of its contents. The save follows the
// recursion to include the badges set there.
void GamePurchaseManager::UnlockRewardsForIap(Ref<WorldIapPack> worldIapPack, bool shouldShowNotification, bool save) {
  Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.Set(IapPacks::GetMainSuffix(worldIapPack), true);
  UnlockRewardsForIapRecursive(worldIapPack, shouldShowNotification);
  if (save) Current::SaveUserData();
  TryRefreshIapUi(true);
  OnPurchasedPacksChanged.Raise();
}

// Walks the contents first. A bundle of A and B without a catalog of its own raises
// OnItemsUnlocked for A, then for B, and returns before raising it for itself. Bundles must not
// contain each other in a circle, as nothing else would end the recursion.
void GamePurchaseManager::UnlockRewardsForIapRecursive(Ref<WorldIapPack> pack, bool shouldShowNotification) {
  const Ref<IapOfferLocalData> local = pack->_iapOfferLocalData;
  for (Ref<WorldIapPack> inside : local->_bundlePacks) UnlockRewardsForIapRecursive(inside, shouldShowNotification);
  if (!local->_packRewardsCatalog) return;

  if (shouldShowNotification) {
    const Shared<DiskSavedUserData> saved = Current::UserData();
    for (Ref<CatalogEntry> reward : IapPacks::GetRewards(pack)) {
      saved->NotificationBadgeIds.Set(*reward->GetId(), true);
      if (IapPacks::IsMap(reward)) saved->ProgressionData->NewPurchasedMaps.Set(*reward->GetId(), true);
    }
  }
  OnItemsUnlocked.Raise(local);
}

void GamePurchaseManager::DebugUnlockAllIaps() {
  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    if (pack->_iapOfferLocalData->IsSubscription() || IsNonConsumableIapAlreadyPurchased(pack->SuffixId)) continue;
    // Each call still refreshes and raises its events; only the save is put off, to be made once
    // after the loop.
    UnlockRewardsForIap(pack, true, false);
  }
  Current::SaveUserData();

  const IdSet claimed = Current::UserData()->LimitedTimeGiftData->ClaimedLimitedTimeGifts;
  for (auto gift : LimitedTimeGiftManager::GetGiftDefinitions()) {
    if (!claimed.ContainsKey(*gift->GetGiftId()))
      ManagerSystem::Instance()->GetLimitedTimeGiftManager()->ClaimGift(gift);
  }
}

}  // namespace Corvane::World
