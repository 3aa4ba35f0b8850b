/*
 * Works out a pack's place among the variants of its offer, going through the offer's main pack,
 * and turns the ids of packs into suffixes.
 */
#include "game/data/shop/WorldIapPack.h"

#include "game/data/shop/IapOfferLocalData.h"

namespace Corvane::World {

bool WorldIapPack::IsTierPack() const {
  // This pack's own tier fields aren't looked at; those of the main pack decide.
  const Ref<WorldIapPack> main = _iapOfferLocalData->_mainPack;
  return main->_tier1Pack == this || main->_tier2Pack == this || main->_tier3Pack == this;
}

bool WorldIapPack::TryGetAbTestPackForGroup(const Text& abTestGroup, Ref<WorldIapPack>& abTestPack) {
  if (abTestGroup == "B") {
    // If the main pack has no variant for the group, this is null and the result is false. There
    // is no fallback to this pack.
    abTestPack = _iapOfferLocalData->_mainPack->_abTestBGroupPack;
  } else if (abTestGroup == "C") {
    abTestPack = _iapOfferLocalData->_mainPack->_abTestCGroupPack;
  } else {
    abTestPack = this;
  }
  return abTestPack != nullptr;
}

Text WorldIapPacksGroup::IapIdToSuffix(const Text& iapId) const {
  // Before CreateIDsForIapPacks no pack has an id, so an absent one would find the first pack.
  const Ref<IapPack> pack = iapId ? GetIapPackById(iapId) : nullptr;
  return pack ? pack->SuffixId : nullptr;
}

REGISTER(WorldIapPack)
REGISTER(WorldIapPacksGroup)

}  // namespace Corvane::World
