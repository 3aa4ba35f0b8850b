/*
 * Passes requests to the store plugin and turns its JSON answers about purchases into one callback
 * and three events, which carry pack ids. Prices come back another way: the plugin hands them to
 * StoreIapPackManager, and the code here looks only at whether that table is empty. A finished
 * purchase goes out through OnBuyComplete and is confirmed by a separate call.
 */
#include "game/monetization/purchases/StoreManager.h"

#include "engine/json/Json.h"
#include "game/log/CvLog.h"
#include "game/monetization/purchases/StoreIapPackManager.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/serialization/IapPack.h"

namespace Corvane::Enterprise {
namespace {

using StoreMessageMembers = OrderedMap<std::string, Text>;

/// None for `null`, and after a report for what can't be read.
template <class Message>
Message ReadStoreMessage(const Text& data) {
  try {
    return FromJson<Message>(data.OrEmpty());
  } catch (const Error&) {
    CvLog::Report.NotifyException(std::current_exception());
    return nullptr;
  }
}

}  // namespace

StoreManager::StoreManager(Ref<IStorePlugin> storePlugin, Shared<StoreIapPackManager> storeIapPackManager,
                           ReadOnlyList<Ref<IapPack>> iapPacks)
    : _iapPacks(std::move(iapPacks)),
      _storePlugin(storePlugin),
      _storeIapPackManager(std::move(storeIapPackManager)),
      _buyCompleted(storePlugin->OnBuyComplete.Add(this, &StoreManager::BuyComplete)),
      _buyFailed(storePlugin->OnBuyFail.Add(this, &StoreManager::OnBuyFail)),
      _buyPending(storePlugin->OnBuyPending.Add(this, &StoreManager::BuyPending)) {
  StartLoadingStoreData(true);
  LifecycleEventHandler::RegisterOnResume(this, [this] { StartLoadingStoreData(false); });
}

void StoreManager::StartLoadingStoreData(bool force) {
  if (Publishing::IsSubscriptionBasedGroup()) return;
  // With prices in the table, a resume ends here and sends no request; the constructor's forced
  // call goes on regardless.
  if (!force && !_storeIapPackManager->IsEmpty()) return;
  // No retry is planned from here: the next resume asks again, as the table is still empty.
  if (!_storePlugin->IsStoreAvailable()) return;

  List<StoreLoadingIapPack> request;
  for (Ref<IapPack> pack : _iapPacks) request.Add(StoreLoadingIapPack::Of(*pack));
  _storePlugin->StartLoadingStoreData(ToJson(request));
}

void StoreManager::StartBuying(const Text& packId, const Text& typeId, const Text& config) {
  _storePlugin->StartBuying(packId, typeId, config);
}

void StoreManager::ConfirmPurchaseProcessed(const Text& iapId, const Text& transactionId) {
  _storePlugin->ConfirmPurchaseProcessed(iapId, transactionId);
}

void StoreManager::RestorePurchases() { _storePlugin->StartRestoring(); }

void StoreManager::BuyComplete(const Text& data) {
  const auto message = ReadStoreMessage<Shared<StoreManagerBuyCompleteData>>(data);
  // Without a handler the purchase is dropped here, still unconfirmed.
  if (!message || !OnBuyComplete) return;
  OnBuyComplete({message->Id, message->TransactionId, message->Price, message->CurrencyId, message->ReceiptData,
                 message->Payload});
}

// {"<pack id>": "<error id>"}
void StoreManager::OnBuyFail(const Text& data) {
  const auto members = ReadStoreMessage<StoreMessageMembers>(data);
  if (!members) return;

  // Only the first entry counts: {"gold": "CANCELED"} raises OnBuyCancel with "gold". An empty
  // object gives neither id, matches no known error and ends at the throw, which lies outside the
  // catch in ReadStoreMessage.
  const Text packId = members.IsEmpty() ? Text() : Text(members.Keys().First());
  const Text errorId = packId ? members.GetOrDefault(*packId) : Text();
  if (errorId == BuyCanceledErrorId) return OnBuyCancel.Raise(packId);
  if (errorId == BuyFailureErrorId) return OnBuyError.Raise(packId);
  throw ArgumentError("Unknown errorId: " + errorId.ToString());
}

// {"<anything>": "<pack id>"}
void StoreManager::BuyPending(const Text& data) {
  const auto members = ReadStoreMessage<StoreMessageMembers>(data);
  // Here the pack id is the value, whereas OnBuyFail finds it in the key. An empty object raises
  // nothing.
  if (!members.IsNullOrEmpty()) OnBuyPending.Raise(members.Values().First());
}

}  // namespace Corvane::Enterprise
