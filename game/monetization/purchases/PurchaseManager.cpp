/*
 * Takes a purchase from the tap to the reward. StartBuying notes who asked and hands over to the
 * store, whose answers come back through the callbacks set in the constructor. A completed
 * purchase is rewarded at once or waits in the queue of its kind, and is confirmed to the store
 * only after its reward. The queues are tried again when a reward function is set, when a screen
 * asks, and, for consumables, when the pack tables change.
 */
#include "game/monetization/purchases/PurchaseManager.h"

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/log/CvLog.h"
#include "game/monetization/purchases/StoreManager.h"
#include "game/platform/events/PurchaseEvents.h"
#include "game/platform/events/ServiceEvents.h"
#include "game/platform/plugins/StorePlugin.h"

namespace Corvane::Enterprise {
namespace {

template <class ShopItemEvent>
void PostShopItemEvent(const IapPack& pack, const ShopItemData& data) {
  ShopItemEvent::Create(data.ScreenId, pack.SuffixId, data.ShopItemTrigger).Post();
}

void PostPurchaseOfUnknownPack(const Purchase& purchase) {
  const std::string message = Format(
      "Iap {0} has not been implemented yet? An existing non-consumable pack should not be removed! "
      "Also an app downgrade can cause this.",
      purchase.IapPackId);
  ErrorError::Create(MakeShared<ErrorData>(message)).Post();
}

}  // namespace

PurchaseManagerBase::PurchaseManagerBase(Ref<IStorePlugin> storePlugin,
                                         const Shared<BackendConfigurationManager>& backendConfigurationManager,
                                         Ref<IapPacksGroup> iapPacksGroup)
    : _iapPacksGroup(iapPacksGroup) {
  // Comes before the packs go to the store manager and before any lookup by id.
  iapPacksGroup->CreateIDsForIapPacks();

  // The store's table can't be ready yet, so neither listener publishes from here.
  _backendIapPackManager = MakeShared<BackendIapPackManager>(backendConfigurationManager);
  _storeIapPackManager = MakeShared<StoreIapPackManager>(storePlugin);
  // Both tables must exist by now, because registering calls the listener at once and
  // OnPackTableChange reads the two of them.
  _backendIapPackManager->RegisterAndTriggerBackendIapPackChangeDelegate([this](const auto&) { OnPackTableChange(); });
  _storeIapPackManager->RegisterAndTriggerStoreIapPackChangeDelegate([this](const auto&) { OnPackTableChange(); });

  using enum PurchaseFinishStatus;
  _storeManager = MakeShared<StoreManager>(storePlugin, _storeIapPackManager, iapPacksGroup->GetIapPacks());
  _storeManager->OnBuyComplete = [this](const Purchase& purchase) { RewardPurchase(purchase); };
  _storeManager->OnBuyError.Add(this, [this](const Text& packId) { PurchaseFlowComplete(packId, Failed); }).Keep();
  _storeManager->OnBuyCancel.Add(this, [this](const Text& packId) { PurchaseFlowComplete(packId, Canceled); }).Keep();
  // Doesn't end the flow as the other answers do: the entry of the buyer stays, so that the final
  // answer still finds it.
  _storeManager->OnBuyPending.Add(this, [this](const Text& packId) { HandleStoreFeedback(packId, Pending); }).Keep();
  storePlugin->OnIapRefundReceived.Add(this, &PurchaseManagerBase::ForgetWaitingPurchases).Keep();
}

void PurchaseManagerBase::OnPackTableChange() {
  if (!_backendIapPackManager->GetReady() || !_storeIapPackManager->GetReady()) return;
  _purchasePacksDirty = true;
  ProcessQueue(_consumablePurchaseQueue);
  UpdateIapPackAvailabilityDelegate();
}

void PurchaseManagerBase::SetNonConsumableReward(Reward reward) {
  _rewardNonConsumablePurchase = std::move(reward);
  ProcessQueue(_nonConsumablePurchaseQueue);
}

void PurchaseManagerBase::SetConsumableReward(Reward reward) {
  _rewardConsumablePurchase = std::move(reward);
  // Takes this way so that waiting consumables are tried only once both tables are ready. If one
  // isn't, the change that makes it ready tries them.
  OnPackTableChange();
}

void PurchaseManagerBase::StartBuying(Ref<IapPack> pack, const BackendIapPack& backendPack,
                                      const ShopItemData& shopItemData, Feedback feedback) {
  // Noted before the store is called, so that even an immediate answer finds its shop data and
  // feedback.
  _pendingPurchases.Set(pack->Id, {shopItemData, std::move(feedback)});
  PurchaseStarted.Raise(pack);
  _storeManager->StartBuying(pack->Id, pack->IapType, ToJson(backendPack));
  PostShopItemEvent<ShopItemItemClick>(*pack, shopItemData);
}

void PurchaseManagerBase::RestorePurchasesOniOS() { _storeManager->RestorePurchases(); }

void PurchaseManagerBase::LoadStoreData() { _storeManager->StartLoadingStoreData(true); }

void PurchaseManagerBase::LoadMissingStoreData() { _storeManager->StartLoadingStoreData(false); }

void PurchaseManagerBase::HandlePendingPurchaseQueue() {
  ProcessQueue(_consumablePurchaseQueue);
  ProcessQueue(_nonConsumablePurchaseQueue);
}

void PurchaseManagerBase::ForgetWaitingPurchases(const Text& packId) {
  for (List<Purchase> queue : {_consumablePurchaseQueue, _nonConsumablePurchaseQueue})
    queue.RemoveAll([&](const Purchase& purchase) { return purchase.IapPackId == packId; });
}

void PurchaseManagerBase::ProcessQueue(const List<Purchase>& queue) {
  // Needs a copy, because RewardOrQueue removes each purchase and puts an unrewarded one back at
  // the end. From A, B, C with only B rewarded, the queue becomes B, C, A, then C, A, then A, C: a
  // full pass keeps the order of the rest.
  for (const Purchase& purchase : queue.Clone()) {
    // A reward may bring a screen to the front, which works through the queue itself.
    if (queue.Contains(purchase)) RewardOrQueue(purchase, _iapPacksGroup->GetIapPackById(purchase.IapPackId));
  }
}

void PurchaseManagerBase::RewardPurchase(const Purchase& purchase) {
  const Ref<IapPack> pack = _iapPacksGroup->GetIapPackById(purchase.IapPackId);
  // Such a purchase is neither queued nor confirmed to the store. As only known packs get past
  // here, ProcessQueue can look up its packs without a check.
  if (!pack) return PostPurchaseOfUnknownPack(purchase);

  RewardOrQueue(purchase, pack);
  // Success means that the store has sold the pack. It is also reported when the reward is still
  // waiting in a queue.
  PurchaseFlowComplete(pack->Id, PurchaseFinishStatus::Success);
}

void PurchaseManagerBase::RewardOrQueue(const Purchase& purchase, Ref<IapPack> pack) {
  List<Purchase>& queue = pack->IsConsumable ? _consumablePurchaseQueue : _nonConsumablePurchaseQueue;
  queue.Remove(purchase);  // so that it isn't offered again while it is being rewarded

  bool isRewarded = false;
  try {
    isRewarded = pack->IsConsumable ? TryRewardConsumablePurchase(pack) : TryRewardNonConsumablePurchase(pack);
  } catch (...) {
    // It is offered again later, and holds up neither the other purchases nor the screen that asked for them.
    CvLog::Report.NotifyException(std::current_exception());
  }
  if (!isRewarded) return queue.Add(purchase);
  // Reached only with the reward given; a purchase that went back to the queue stays unconfirmed.
  _storeManager->ConfirmPurchaseProcessed(purchase.IapPackId, purchase.TransactionId);
}

bool PurchaseManagerBase::TryRewardNonConsumablePurchase(Ref<IapPack> pack) {
  const auto isRewarded = MakeShared<bool>(false);
  // Listeners come first and claim the purchase by setting the shared flag. The reward function is
  // asked only if none did.
  InternalRewardNonConsumablePurchase.Raise(pack, isRewarded);
  if (*isRewarded) return true;

  // Held as a copy, since the reward may lead to code that sets another function while this one
  // runs. With none set the answer is false and the purchase waits.
  const Reward reward = _rewardNonConsumablePurchase;
  return reward && reward(pack);
}

bool PurchaseManagerBase::TryRewardConsumablePurchase(Ref<IapPack> pack) {
  const Reward reward = _rewardConsumablePurchase;
  return reward && reward(pack);
}

void PurchaseManagerBase::PurchaseFlowComplete(const Text& packId, PurchaseFinishStatus status) {
  // Must come before the removal, as the feedback is read from the entry.
  HandleStoreFeedback(packId, status);
  _pendingPurchases.Remove(packId);
}

void PurchaseManagerBase::HandleStoreFeedback(const Text& packId, PurchaseFinishStatus status) {
  const Ref<IapPack> answered = _iapPacksGroup->GetIapPackById(packId);
  if (!answered) return;
  // Raised for any known pack, also when nothing here asked for the purchase; the shop event and
  // the feedback below need an entry from StartBuying.
  StoreAnswered.Raise(answered, status);

  const std::optional<PendingPurchase> pending = _pendingPurchases.TryGet(packId);
  if (!pending) return;

  const IapPack& pack = *answered;
  switch (status) {
    case PurchaseFinishStatus::Canceled:
    case PurchaseFinishStatus::Failed:
      // Cancelling and failing share one shop event; only the status given to the feedback tells
      // them apart.
      PostShopItemEvent<ShopItemItemFail>(pack, pending->ShopItemData);
      break;
    case PurchaseFinishStatus::Pending:
      PostShopItemEvent<ShopItemItemPending>(pack, pending->ShopItemData);
      break;
    case PurchaseFinishStatus::Success:
      PostShopItemEvent<ShopItemItemComplete>(pack, pending->ShopItemData);
      break;
  }
  pending->Feedback(status);
}

}  // namespace Corvane::Enterprise
