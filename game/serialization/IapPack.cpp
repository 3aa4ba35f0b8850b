/*
 * Builds the store ids of packs from their group's prefix and finds packs in a group.
 * CreateIDsForIapPacks has to run before a search by id, which compares the ids made there; a
 * search by suffix works without it.
 */
#include "game/serialization/IapPack.h"

#include "engine/core/Format.h"

namespace Corvane::Enterprise {

void IapPack::CreateId(const Text& prefixId) {
  // Prefix "a.b" and suffix "gems" give "a.b.gems"; without a prefix the id is "gems", with no
  // leading dot.
  Id = prefixId.IsNullOrEmpty() ? SuffixId : Text(Format("{0}.{1}", prefixId, SuffixId));
}

Ref<IapPack> IapPacksGroup::GetIapPackById(const Text& id) const { return FindFirst(&IapPack::Id, id); }

Ref<IapPack> IapPacksGroup::GetIapPackByIdSuffix(const Text& idSuffix) const {
  return FindFirst(&IapPack::SuffixId, idSuffix);
}

void IapPacksGroup::CreateIDsForIapPacks() {
  for (const Ref<IapPack>& pack : IapPacks) pack->CreateId(StoreIapPrefix);
}

// The pointer to member lets both searches share one loop.
Ref<IapPack> IapPacksGroup::FindFirst(Text IapPack::*member, const Text& value) const {
  for (const Ref<IapPack>& pack : IapPacks) {
    if ((*pack).*member == value) return pack;
  }
  return nullptr;
}

REGISTER(IapPack)
REGISTER(IapPacksGroup)

}  // namespace Corvane::Enterprise
