/*
 * Turns reward packs and the packs that hold them into short text; a pack's text leaves out its
 * Type and BackendId, which only Members covers.
 */
#include "game/serialization/BackendIapPack.h"

#include "engine/core/Format.h"
#include "game/util/CollectionUtils.h"

namespace Corvane::Enterprise {

std::string BackendRewardPack::ToString() const {
  return Format("[RewardPack: Type={0}, Value={1}, Amount={2}, IsConsumable={3}]", Type, Value, Amount, IsConsumable);
}

std::string BackendIapPack::ToString() const {
  return Format("[GridIapPack: Id={0}, ItemMap={1}", Id, CollectionUtils::CollectionToCommaDelimitedString(Items));
}

}  // namespace Corvane::Enterprise
