#pragma once

#include <functional>

#include "engine/core/Enum.h"
#include "game/monetization/purchases/PurchasePack.h"
#include "game/monetization/purchases/ShopItemData.h"

namespace Corvane::Enterprise {

class IPreferences;
class StoreManager;

ENUM(PurchaseFinishStatus, Canceled, Failed, Success, Pending);

/// The flow of a purchase, whatever the class of the packs. A purchase is confirmed to the store only once somebody has
/// rewarded it; until then it waits in a queue. Nothing here is saved: what was never confirmed, the store sends again.
class PurchaseManagerBase : public SharedObject {
 public:
  using Feedback = std::function<void(PurchaseFinishStatus)>;

  /// Offered every non-consumable before the game is. A handler that rewards it sets the flag.
  Event<Ref<IapPack>, Shared<bool>> InternalRewardNonConsumablePurchase;
  /// The user is about to agree, in a dialog of the store's.
  Event<Ref<IapPack>> PurchaseStarted;
  /// Every answer of the store, also to a purchase of an earlier run.
  Event<Ref<IapPack>, PurchaseFinishStatus> StoreAnswered;

  /// Offers every queued purchase again.
  void HandlePendingPurchaseQueue();
  void RestorePurchasesOniOS();
  /// Asks again for the prices, and which subscription lasts.
  void LoadStoreData();
  /// Like LoadStoreData, but only while no prices are known.
  void LoadMissingStoreData();

  // What the two sides know.
  Shared<StoreIapPackManager> GetStoreIapPackManager() const { return _storeIapPackManager; }
  Shared<BackendIapPackManager> GetBackendIapPackManager() const { return _backendIapPackManager; }

 protected:
  /// True when the purchase is rewarded.
  using Reward = std::function<bool(Ref<IapPack>)>;

  PurchaseManagerBase(Ref<IStorePlugin> storePlugin,
                      const Shared<BackendConfigurationManager>& backendConfigurationManager,
                      Ref<IapPacksGroup> iapPacksGroup);

  /// Tells the listeners which packs are valid.
  virtual void UpdateIapPackAvailabilityDelegate() = 0;

  void StartBuying(Ref<IapPack> pack, const BackendIapPack& backendPack, const ShopItemData& shopItemData,
                   Feedback feedback);
  void SetNonConsumableReward(Reward reward);
  void SetConsumableReward(Reward reward);
  bool HasConsumableReward() const { return _rewardConsumablePurchase != nullptr; }

  Ref<IapPacksGroup> _iapPacksGroup;
  Shared<BackendIapPackManager> _backendIapPackManager;
  Shared<StoreIapPackManager> _storeIapPackManager;
  bool _purchasePacksDirty = true;

 private:
  struct PendingPurchase {
    Enterprise::ShopItemData ShopItemData;
    PurchaseManagerBase::Feedback Feedback;
  };

  void OnPackTableChange();
  void RewardPurchase(const Purchase& purchase);
  void RewardOrQueue(const Purchase& purchase, Ref<IapPack> pack);
  bool TryRewardNonConsumablePurchase(Ref<IapPack> pack);
  bool TryRewardConsumablePurchase(Ref<IapPack> pack);
  /// After a refund.
  void ForgetWaitingPurchases(const Text& packId);
  void ProcessQueue(const List<Purchase>& queue);
  void HandleStoreFeedback(const Text& packId, PurchaseFinishStatus status);
  void PurchaseFlowComplete(const Text& packId, PurchaseFinishStatus status);

  Shared<StoreManager> _storeManager;
  OrderedMap<Text, PendingPurchase> _pendingPurchases;  // by store id
  List<Purchase> _consumablePurchaseQueue;
  List<Purchase> _nonConsumablePurchaseQueue;
  Reward _rewardNonConsumablePurchase;
  Reward _rewardConsumablePurchase;
};

/// Sells the packs of one game, which are all of its class `Pack`.
template <class Pack>
class PurchaseManager : public PurchaseManagerBase {
 public:
  using ValidPack = Shared<PurchasePack<Pack>>;

  /// For the framework, after the game's listener.
  Event<List<ValidPack>> InternalPurchasePacksChanged;

  PurchaseManager(Ref<IStorePlugin> storePlugin, const Shared<IPreferences>&,
                  const Shared<BackendConfigurationManager>& backendConfigurationManager,
                  Ref<IapPacksGroup> iapPacksGroup)
      : PurchaseManagerBase(storePlugin, backendConfigurationManager, iapPacksGroup) {
    for (Ref<IapPack> pack : iapPacksGroup->GetIapPacks()) pack.Cast<Pack>();  // throws for another class
  }

  // Each replaces the one callback, which answers whether it has rewarded the purchase, and offers it the queue.
  void RegisterNonConsumablePurchaseBought(std::function<bool(Ref<Pack>)> callback) {
    if (!callback) return SetNonConsumableReward(nullptr);
    SetNonConsumableReward([callback](Ref<IapPack> pack) { return callback(pack.Cast<Pack>()); });
  }
  /// Until there is one, no consumable pack is valid.
  void RegisterConsumablePurchaseBought(std::function<bool(ValidPack)> callback) {
    if (!callback) return SetConsumableReward(nullptr);
    SetConsumableReward([this, callback](Ref<IapPack> pack) {
      for (ValidPack valid : GetValidPurchasePacks()) {
        if (valid->IapPack == pack) return callback(valid);
      }
      return false;
    });
  }

  /// Replaces the one listener and calls it at once.
  void RegisterAndTriggerPurchasePacksChanged(std::function<void(const List<ValidPack>&)> listener) {
    _purchasePacksChanged = std::move(listener);
    UpdateIapPackAvailabilityDelegate();
  }

  /// The feedback hears every answer of the store. Success is the payment's: the reward may still be queued.
  void StartBuying(const ValidPack& pack, const ShopItemData& shopItemData,
                   std::function<void(Ref<Pack>, PurchaseFinishStatus)> feedback) {
    PurchaseManagerBase::StartBuying(pack->IapPack, *pack->BackendIapPack, shopItemData,
                                     [pack, feedback](PurchaseFinishStatus status) {
                                       if (feedback) feedback(pack->IapPack, status);
                                     });
  }

  /// Always the same list, refilled in place: who keeps it makes a copy.
  List<ValidPack> GetValidPurchasePacks() {
    if (!std::exchange(_purchasePacksDirty, false)) return _purchasePacks;

    _purchasePacks.Clear();
    for (ValidPack valid :
         PurchasePack<Pack>::FindValid(*_iapPacksGroup, *_backendIapPackManager, *_storeIapPackManager)) {
      const bool isDeliverable = !valid->IapPack->IsConsumable || HasConsumableReward();
      if (isDeliverable) _purchasePacks.Add(valid);
    }
    return _purchasePacks;
  }

  /// By its store id, or none.
  Ref<Pack> FindIapPack(const Text& iapId) const { return _iapPacksGroup->GetIapPackById(iapId).template As<Pack>(); }

 private:
  void UpdateIapPackAvailabilityDelegate() override {
    const List<ValidPack> packs = GetValidPurchasePacks();
    if (const auto listener = _purchasePacksChanged) listener(packs);
    InternalPurchasePacksChanged.Raise(packs);
  }

  std::function<void(const List<ValidPack>&)> _purchasePacksChanged;
  List<ValidPack> _purchasePacks;
};

}  // namespace Corvane::Enterprise
