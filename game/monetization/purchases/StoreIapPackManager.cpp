/*
 * Turns the store's JSON answer into the pack table from which prices and subscription checks are
 * read.
 */
#include "game/monetization/purchases/StoreIapPackManager.h"

#include "engine/json/Json.h"
#include "game/platform/plugins/StorePlugin.h"

namespace Corvane::Enterprise {

StoreIapPackManager::StoreIapPackManager(Ref<IStorePlugin> storePlugin)
    : _storeDataLoaded(storePlugin->OnStoreDataLoad.Add(this, &StoreIapPackManager::OnStoreDataLoad)) {}

void StoreIapPackManager::RegisterAndTriggerStoreIapPackChangeDelegate(Listener listener) {
  SetListener(std::move(listener));
  if (GetReady()) Notify();
}

void StoreIapPackManager::OnStoreDataLoad(const Text& data) {
  MarkReady();
  Replace(TryFromJson<List<Shared<StoreIapPack>>>(data.OrEmpty()));
  // Raised last, so that SubscriptionManager::EndIfRefunded looks up its pack in the new table.
  StoreDataLoaded.Raise();
}

}  // namespace Corvane::Enterprise
