#pragma once

#include "game/serialization/IapPack.h"

namespace Corvane::World {

class IapOfferLocalData;

/// A pack of the game. Its variants at other prices are packs too, and all sell the same offer.
class WorldIapPack : public IapPack {
 public:
  Ref<IapOfferLocalData> _iapOfferLocalData;

  /// The pack itself, unless it is a discounted one.
  Ref<WorldIapPack> GetFullPricePack() { return _fullPricePack ? _fullPricePack : Ref(this); }
  Ref<WorldIapPack> GetTier1Pack() const { return _tier1Pack; }
  Ref<WorldIapPack> GetTier2Pack() const { return _tier2Pack; }
  Ref<WorldIapPack> GetTier3Pack() const { return _tier3Pack; }
  /// Whether it is one of the tiers of its offer's main pack.
  bool IsTierPack() const;

  /// What a group of the price test is sold: "B" and "C" the main pack's variant, if it has one, all others this.
  bool TryGetAbTestPackForGroup(const Text& abTestGroup, Ref<WorldIapPack>& abTestPack);

 private:
  Ref<WorldIapPack> _fullPricePack;
  Ref<WorldIapPack> _abTestBGroupPack;
  Ref<WorldIapPack> _abTestCGroupPack;
  Ref<WorldIapPack> _tier1Pack;
  Ref<WorldIapPack> _tier2Pack;
  Ref<WorldIapPack> _tier3Pack;

  FIELDS(IapPack, _iapOfferLocalData, _fullPricePack, _abTestBGroupPack, _abTestCGroupPack, _tier1Pack, _tier2Pack,
         _tier3Pack)
};

/// The game's packs in one store.
class WorldIapPacksGroup : public IapPacksGroup {
 public:
  /// Absent for an id that names no pack of this group.
  Text IapIdToSuffix(const Text& iapId) const;

  FIELDS(IapPacksGroup)
};

}  // namespace Corvane::World
