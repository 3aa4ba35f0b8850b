/*
 * Sends purchases and questions to the phone's store and raises the store's messages as events.
 * Loading, buying and restoring return no result; the outcome arrives later through the events,
 * whose JSON is passed on unread. Only the paid status is remembered, filled either by the first
 * question or by a message, whichever comes first.
 */
#include "game/platform/plugins/StorePlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/bridge/MessagePayload.h"

namespace Corvane::Enterprise {

bool StorePlugin::IsPaidUser() {
  if (!_isPaidUser) _isPaidUser = AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "isPaidUser");
  return *_isPaidUser;
}

// Asked anew each time, unlike the paid status.
bool StorePlugin::IsStoreAvailable() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "isStoreAvailable");
}

void StorePlugin::StartLoadingStoreData(const Text& jsonData) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "startLoadingStoreDataWithType", jsonData);
}

void StorePlugin::StartBuying(const Text& iapId, const Text& typeId, const Text& configJson) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "startBuying", iapId, typeId, configJson);
}

// The phone confirms by the pack's id alone, so the transaction's id is dropped.
void StorePlugin::ConfirmPurchaseProcessed(const Text& iapId, const Text& /*transactionId*/) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "confirmPurchaseProcessed", iapId);
}

// The try covers the whole body and catches only NativeError; other exceptions reach the caller.
// The caller can't tell whether the phone had the call.
void StorePlugin::StartRestoring() try {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "startRestoring");
} catch (const Native::NativeError&) {
  // Not every phone has the call. One without it sends what is owned at each start.
}

void StorePlugin::OpenSubscriptionCenter(const Text& iapId) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "openSubscriptionCenter", iapId);
}

bool StorePlugin::IsSubscriptionCenterAvailable() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "isSubscriptionCenterAvailable");
}

void StorePlugin::_OnStoreDataLoad(const Text& json) { OnStoreDataLoad.Raise(json); }

void StorePlugin::_OnBuyPending(const Text& json) { OnBuyPending.Raise(json); }

void StorePlugin::_OnBuyComplete(const Text& json) { OnBuyComplete.Raise(json); }

void StorePlugin::_OnBuyFail(const Text& json) { OnBuyFail.Raise(json); }

// The field is set before the event is raised, so a listener that calls IsPaidUser gets the new
// value. If this message comes before the first question, the phone is not asked at all.
void StorePlugin::_OnPaidUserStatusChanged(const Text& flag) {
  const bool isPaidUser = MessagePayload::IsTrue(flag);
  _isPaidUser = isPaidUser;
  OnPaidUserStatusChanged.Raise(isPaidUser);
}

// The text is a bare id, so a listener must not parse it as JSON.
void StorePlugin::_OnIapRefundReceived(const Text& iapId) { OnIapRefundReceived.Raise(iapId); }

REGISTER(StorePlugin, &StorePlugin::_OnStoreDataLoad, &StorePlugin::_OnBuyPending, &StorePlugin::_OnBuyComplete,
         &StorePlugin::_OnBuyFail, &StorePlugin::_OnPaidUserStatusChanged, &StorePlugin::_OnIapRefundReceived)

}  // namespace Corvane::Enterprise
