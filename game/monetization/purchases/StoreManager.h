#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IapPack;
class IStorePlugin;
class StoreIapPackManager;
struct Purchase;

/// The one that talks to the phone's store: it writes the requests and reads the answers. An answer that can't be read
/// is reported and changes nothing, so a purchase stays unconfirmed and comes again.
class StoreManager : public SharedObject {
 public:
  static constexpr const char* BuyCanceledErrorId = "CANCELED";
  static constexpr const char* BuyFailureErrorId = "FAILURE";

  std::function<void(const Purchase&)> OnBuyComplete;
  // With the pack's store id.
  Event<Text> OnBuyCancel;
  Event<Text> OnBuyError;
  Event<Text> OnBuyPending;

  /// Asks for the packs' prices now, and at every resume that finds none.
  StoreManager(Ref<IStorePlugin> storePlugin, Shared<StoreIapPackManager> storeIapPackManager,
               ReadOnlyList<Ref<IapPack>> iapPacks);

  /// Unless forced, only while the table is empty.
  void StartLoadingStoreData(bool force);
  void StartBuying(const Text& packId, const Text& typeId, const Text& config);
  void ConfirmPurchaseProcessed(const Text& iapId, const Text& transactionId);
  void RestorePurchases();

  ReadOnlyList<Ref<IapPack>> GetIapPacks() const { return _iapPacks; }
  Shared<StoreIapPackManager> GetStoreIapPackManager() const { return _storeIapPackManager; }

 private:
  void BuyComplete(const Text& data);
  void OnBuyFail(const Text& data);
  void BuyPending(const Text& data);

  ReadOnlyList<Ref<IapPack>> _iapPacks;
  Ref<IStorePlugin> _storePlugin;
  Shared<StoreIapPackManager> _storeIapPackManager;
  Connection _buyCompleted;
  Connection _buyFailed;
  Connection _buyPending;
};

}  // namespace Corvane::Enterprise
