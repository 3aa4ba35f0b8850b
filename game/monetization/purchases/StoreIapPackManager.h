#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/monetization/purchases/IapPackTable.h"
#include "game/serialization/StoreRecords.h"

namespace Corvane::Enterprise {

class IStorePlugin;

/// The packs that the store reports, with their prices. Ready after its first answer, whatever that holds.
class StoreIapPackManager : public IapPackTable<StoreIapPack>, public SharedObject {
 public:
  /// After each answer, also one that changes nothing.
  Event<> StoreDataLoaded;

  explicit StoreIapPackManager(Ref<IStorePlugin> storePlugin);

  /// Replaces the one listener, and calls it at once only when ready.
  void RegisterAndTriggerStoreIapPackChangeDelegate(Listener listener);

  /// Data that can't be read counts as no packs.
  void OnStoreDataLoad(const Text& data);

 private:
  Connection _storeDataLoaded;
};

}  // namespace Corvane::Enterprise
