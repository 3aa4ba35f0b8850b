#pragma once

#include <functional>

#include "game/monetization/purchases/PurchaseManager.h"
#include "game/monetization/subscriptions/SubscriptionRewardScheduler.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"

namespace Corvane::Enterprise {

/// Makes a bought subscription active, and keeps it so until the day after the expiry that the server names, or for as
/// long as the store says that it lasts. It looks at both on every resume and whenever the valid packs change, and then
/// also counts the days of daily rewards. One that has run out comes back when days follow after all.
template <class Pack>
class SubscriptionManager : public SharedObject {
 public:
  using ValidPack = Shared<PurchasePack<Pack>>;
  /// With the pack's store id.
  using Listener = std::function<void(const Text&)>;

  /// Days for which the subscriber is owed a reward; there may be none.
  struct PendingReward {
    Ref<Pack> IapPack;
    int Days = 0;
    DateTime AwardedDate;
  };

  /// The scheduler is made before the purchase manager: it must have read a configuration when that publishes packs.
  SubscriptionManager(Shared<SubscriptionRewardScheduler> scheduler,
                      const Shared<PurchaseManager<Pack>>& purchaseManager)
      : _purchaseManager(purchaseManager),
        _scheduler(std::move(scheduler)),
        _packsChanged(
            purchaseManager->InternalPurchasePacksChanged.Add(this, &SubscriptionManager::PurchasePacksChanged)),
        _purchased(purchaseManager->InternalRewardNonConsumablePurchase.Add(
            this, [this](Ref<IapPack> pack,
                         Shared<bool> isRewarded) { *isRewarded = RewardNonNonConsumablePurchase(pack); })),
        _purchaseStarted(purchaseManager->PurchaseStarted.Add(this, &SubscriptionManager::OnPurchaseStarted)),
        _purchaseAnswered(purchaseManager->StoreAnswered.Add(this, &SubscriptionManager::OnPurchaseAnswered)),
        _storeDataLoaded(
            purchaseManager->GetStoreIapPackManager()->StoreDataLoaded.Add(this, &SubscriptionManager::EndIfRefunded)) {
    LifecycleEventHandler::RegisterOnResume(this, [this] { TryAwardDailyRewards(); });
  }

  bool IsSubscriptionActive() const { return _scheduler->IsSubscriptionActive(); }

  // Each replaces the one listener.
  void RegisterSubscriptionActivated(Listener listener) { _subscriptionActivated = std::move(listener); }
  void RegisterSubscriptionDeactivated(Listener listener) { _subscriptionDeactivated = std::move(listener); }

  /// Among the valid packs, or none.
  ValidPack GetSubscriptionPackById(const Text& id) const {
    for (ValidPack valid : _validSubscriptionPacks) {
      if (valid->IapPack->Id == id) return valid;
    }
    return nullptr;
  }

  /// A month was refunded, perhaps one that has passed: what the store says next ends the subscription or lets it last.
  void AskAfterRefund() {
    _scheduler->SetIsRefundOpen(true);
    _hasAskedAgain = false;
    _purchaseManager->LoadStoreData();
  }

  /// For good, as after a refund: no days to come bring it back. Without an active one the listener hears nothing.
  void DeactivateSubscription() {
    RunOut();
    _scheduler->ClearExpiredSubscription();
  }

  /// What was counted in this run. The game gives nothing for it.
  ReadOnlyList<PendingReward> GetRewardsQueue() const { return _rewardsQueue; }

 private:
  void PurchasePacksChanged(const List<ValidPack>& availablePacks) {
    _validSubscriptionPacks.Clear();
    for (ValidPack valid : availablePacks) {
      if (valid->IapPack->IsSubscription()) _validSubscriptionPacks.Add(valid);
    }
    TryAwardDailyRewards();
  }

  void OnPurchaseStarted(Ref<IapPack> pack) {
    if (pack->IsSubscription()) _scheduler->SetIsPurchaseOpen(true);
  }

  void OnPurchaseAnswered(Ref<IapPack> pack, PurchaseFinishStatus status) {
    if (pack->IsSubscription() && status != PurchaseFinishStatus::Pending) _scheduler->SetIsPurchaseOpen(false);
  }

  bool RewardNonNonConsumablePurchase(Ref<IapPack> pack) {
    if (!pack->IsSubscription()) return false;
    if (_scheduler->IsPurchaseOpen()) _scheduler->ForgetPastExpiryDate();
    if (HasEnded(pack->Id)) return false;

    ActivateSubscription(pack->Id);
    return true;
  }

  void ActivateSubscription(const Text& id) {
    if (id == _scheduler->GetActiveSubscription()) return;
    _scheduler->SubscriptionActivated(id);
    if (const Listener listener = _subscriptionActivated) listener(id);
    CalculateAndEnqueueRewardDays();
  }

  void TryAwardDailyRewards() {
    if (_validSubscriptionPacks.IsEmpty()) return;
    if (!IsSubscriptionActive()) return TryBringBack(_scheduler->GetExpiredSubscription());
    if (!HasEnded(_scheduler->GetActiveSubscription())) return CalculateAndEnqueueRewardDays();

    if (_scheduler->HasPendingExpiredRewards()) CalculateAndEnqueueRewardDays();
    RunOut();
  }

  void EndIfRefunded() {
    const Text id = IsSubscriptionActive() ? _scheduler->GetActiveSubscription() : _scheduler->GetExpiredSubscription();
    const bool isKnown = _purchaseManager->GetStoreIapPackManager()->GetPack(id) != nullptr;
    if (!isKnown || !_scheduler->IsRefundOpen()) return;
    const bool lasts = IsSubscribedAtStore(id);
    // What the store had sent before the refund may come only now.
    if (lasts && !std::exchange(_hasAskedAgain, true)) return _purchaseManager->LoadStoreData();

    _scheduler->SetIsRefundOpen(false);
    if (!lasts) DeactivateSubscription();
  }

  void TryBringBack(const Text& id) {
    if (id && (_scheduler->HasDaysToCome() || IsSubscribedAtStore(id))) ActivateSubscription(id);
  }

  void RunOut() {
    if (!IsSubscriptionActive()) return;
    const Text id = _scheduler->GetActiveSubscription();
    _scheduler->ExpireSubscription();
    if (const Listener listener = _subscriptionDeactivated) listener(id);
  }

  void CalculateAndEnqueueRewardDays() {
    const ValidPack active = GetSubscriptionPackById(_scheduler->GetActiveSubscription());
    if (!active) return;

    const DateTime today = SubscriptionRewardScheduler::GetToday();
    _rewardsQueue.Add({active->IapPack, _scheduler->CalculateRewardDays(), today});
    _scheduler->SubscriptionAwarded(today);
  }

  bool HasEnded(const Text& id) const { return _scheduler->HasEnded() && !IsSubscribedAtStore(id); }

  bool IsSubscribedAtStore(const Text& id) const {
    const Shared<StoreIapPack> pack = _purchaseManager->GetStoreIapPackManager()->GetPack(id);
    return pack && pack->IsSubscribed;
  }

  Shared<PurchaseManager<Pack>> _purchaseManager;
  Shared<SubscriptionRewardScheduler> _scheduler;
  List<ValidPack> _validSubscriptionPacks;
  List<PendingReward> _rewardsQueue;
  Listener _subscriptionActivated;
  Listener _subscriptionDeactivated;
  bool _hasAskedAgain = false;  // since the last refund
  Connection _packsChanged;
  Connection _purchased;
  Connection _purchaseStarted;
  Connection _purchaseAnswered;
  Connection _storeDataLoaded;
};

}  // namespace Corvane::Enterprise
