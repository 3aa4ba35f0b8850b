#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A pack as the application defines it. Like all assets, packs are compared by identity.
class IapPack : public Asset {
 public:
  Text SuffixId;  // unique within its group
  bool IsConsumable = false;
  bool RemoveAds = true;
  Text IapType;  // goes to the store

  Text Id;  // the store's; absent until CreateId

  void CreateId(const Text& prefixId);
  bool IsSubscription() const { return IapType == "Subscription"; }

  FIELDS(Asset, SuffixId, IsConsumable, RemoveAds, IapType)
};

/// All packs of one store.
class IapPacksGroup : public Asset {
 public:
  Text StoreIapPrefix;
  List<Ref<IapPack>> IapPacks;

  ReadOnlyList<Ref<IapPack>> GetIapPacks() const { return IapPacks; }
  /// The first that matches, or none.
  Ref<IapPack> GetIapPackById(const Text& id) const;
  Ref<IapPack> GetIapPackByIdSuffix(const Text& idSuffix) const;

  /// Runs before any pack's id is read.
  void CreateIDsForIapPacks();

 private:
  Ref<IapPack> FindFirst(Text IapPack::*member, const Text& value) const;

  FIELDS(Asset, StoreIapPrefix, IapPacks)
};

}  // namespace Corvane::Enterprise
