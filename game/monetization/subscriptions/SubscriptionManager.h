#pragma once

#include <functional>

#include "game/monetization/purchases/PurchaseManager.h"
#include "game/monetization/subscriptions/SubscriptionRewardScheduler.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"

namespace Corvane::Enterprise {

/// Makes a bought subscription active, and keeps it so until the day after the expiry that the server names. It looks
/// at the date on every resume and whenever the valid packs change, and then also counts the days of daily rewards.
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

  SubscriptionManager(const Shared<PurchaseManager<Pack>>& purchaseManager, Ref<IStorePlugin>,
                      const Shared<IPreferences>& preferences,
                      const Shared<BackendConfigurationManager>& backendConfigurationManager)
      : _purchaseManager(purchaseManager),
        _scheduler(MakeShared<SubscriptionRewardScheduler>(preferences, backendConfigurationManager)),
        _packsChanged(
            purchaseManager->InternalPurchasePacksChanged.Add(this, &SubscriptionManager::PurchasePacksChanged)),
        _purchased(purchaseManager->InternalRewardNonConsumablePurchase.Add(
            this, [this](Ref<IapPack> pack, Shared<bool> isRewarded) {
              *isRewarded = RewardNonNonConsumablePurchase(pack);
            })) {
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

  /// As when it has run out. Without an active one nothing happens.
  void DeactivateSubscription() {
    if (!IsSubscriptionActive()) return;
    const Text id = _scheduler->GetActiveSubscription();
    _scheduler->ExpireSubscription();
    if (const Listener listener = _subscriptionDeactivated) listener(id);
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

  bool RewardNonNonConsumablePurchase(Ref<IapPack> pack) {
    if (!pack->IsSubscription()) return false;
    if (_purchaseManager->IsBuying(pack)) _scheduler->ForgetPastExpiryDate();
    if (IsExpired()) return false;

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
    if (!IsSubscriptionActive() || _validSubscriptionPacks.IsEmpty()) return;
    if (!IsExpired()) return CalculateAndEnqueueRewardDays();

    if (_scheduler->HasPendingExpiredRewards()) CalculateAndEnqueueRewardDays();
    DeactivateSubscription();
  }

  void CalculateAndEnqueueRewardDays() {
    const ValidPack active = GetSubscriptionPackById(_scheduler->GetActiveSubscription());
    if (!active) return;

    const DateTime today = SubscriptionRewardScheduler::GetToday();
    _rewardsQueue.Add({active->IapPack, _scheduler->CalculateRewardDays(), today});
    _scheduler->SubscriptionAwarded(today);
  }

  bool IsExpired() const { return _scheduler->IsExpired(SubscriptionRewardScheduler::GetToday()); }

  Shared<PurchaseManager<Pack>> _purchaseManager;
  Shared<SubscriptionRewardScheduler> _scheduler;
  List<ValidPack> _validSubscriptionPacks;
  List<PendingReward> _rewardsQueue;
  Listener _subscriptionActivated;
  Listener _subscriptionDeactivated;
  Connection _packsChanged;
  Connection _purchased;
};

}  // namespace Corvane::Enterprise
