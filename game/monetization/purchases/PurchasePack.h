#pragma once

#include "game/monetization/purchases/BackendIapPackManager.h"
#include "game/monetization/purchases/StoreIapPackManager.h"
#include "game/serialization/IapPack.h"

namespace Corvane::Enterprise {

/// A pack that can be sold: the application, the server and the store all know it. A snapshot of the three.
template <class Pack>
struct PurchasePack {
  const Ref<Pack> IapPack;
  const Shared<Enterprise::BackendIapPack> BackendIapPack;
  const Shared<Enterprise::StoreIapPack> StoreIapPack;

  /// In the order of the group.
  static List<Shared<PurchasePack>> FindValid(const IapPacksGroup& group, const BackendIapPackManager& backend,
                                              const StoreIapPackManager& store) {
    List<Shared<PurchasePack>> valid;
    for (const Ref<Enterprise::IapPack>& pack : group.GetIapPacks()) {
      const auto backendPack = backend.GetPack(pack->Id);
      const auto storePack = store.GetPack(pack->Id);
      if (backendPack && storePack) valid.Add(MakeShared<PurchasePack>(pack.Cast<Pack>(), backendPack, storePack));
    }
    return valid;
  }
};

}  // namespace Corvane::Enterprise
