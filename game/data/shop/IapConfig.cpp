/*
 * Picks the packs by store group: the China App Store has a group of its own, and every other
 * store shares one.
 */
#include "game/data/shop/IapConfig.h"

#include "game/data/shop/WorldIapPack.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::World {

Ref<WorldIapPacksGroup> IapConfig::GetIapPacksGroup() const {
  return Publishing::GetGroup() == StoreGroup::ChinaAppStore ? _chinaWorldIapPacksGroup : _worldIapPacksGroup;
}

REGISTER(IapConfig::RelatedIaps)
REGISTER(IapConfig)

}  // namespace Corvane::World
