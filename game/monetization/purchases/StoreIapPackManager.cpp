#include "game/monetization/purchases/StoreIapPackManager.h"

#include "engine/json/Json.h"
#include "game/platform/plugins/StorePlugin.h"

namespace Corvane::Enterprise {

namespace {

List<Shared<StoreIapPack>> ReadStorePacksOrNone(std::string_view data) {
  try {
    return FromJson<List<Shared<StoreIapPack>>>(data);
  } catch (const JsonError&) {
    return nullptr;
  }
}

}  // namespace

StoreIapPackManager::StoreIapPackManager(Ref<IStorePlugin> storePlugin)
    : _storeDataLoaded(storePlugin->OnStoreDataLoad.Add(this, &StoreIapPackManager::OnStoreDataLoad)) {}

void StoreIapPackManager::RegisterAndTriggerStoreIapPackChangeDelegate(Listener listener) {
  SetListener(std::move(listener));
  if (GetReady()) Notify();
}

void StoreIapPackManager::OnStoreDataLoad(const Text& data) {
  MarkReady();
  Replace(ReadStorePacksOrNone(data.OrEmpty()));
}

}  // namespace Corvane::Enterprise
