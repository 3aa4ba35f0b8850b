#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// What one gift unlocks.
class GiftDefinition : public CatalogEntry {
 public:
  ReadOnlyList<Ref<CatalogEntry>> GetGiftRewards() const { return _giftRewards; }
  AssetReference GetGiftPreviewSpriteReference() const { return _giftPreviewSpriteReference; }
  bool GetSkipGiftMachine() const { return _skipGiftMachine; }

 private:
  List<Ref<CatalogEntry>> _giftRewards;
  AssetReference _giftPreviewSpriteReference;
  bool _skipGiftMachine = false;  // its clothes don't come out of the wardrobe's machine

  FIELDS(CatalogEntry, _giftRewards, _giftPreviewSpriteReference, _skipGiftMachine)
};

/// One gift a day, in this order.
class DailyGiftsConfig : public Asset {
 public:
  ReadOnlyList<Ref<GiftDefinition>> GetGifts() const { return _gifts; }

 private:
  List<Ref<GiftDefinition>> _gifts;

  FIELDS(Asset, _gifts)
};

/// The gifts that can be claimed while the remote configuration names them.
class LimitedTimeGiftConfig : public Asset {
 public:
  /// One of them, and the code that claims it.
  class LimitedTimeGiftDefinition : public Record {
   public:
    const Text& GetGiftId() const { return _giftId; }
    Ref<GiftDefinition> GetGiftDefinition() const { return _giftDefinition; }
    const Text& GetGiftCode() const { return _giftCode; }
    const Text& GetClaimPopupTitleL10NKey() const { return _claimPopupTitleL10NKey; }
    const Text& GetClaimPopupDescriptionL10NKey() const { return _claimPopupDescriptionL10NKey; }

   private:
    Text _giftId;
    Ref<GiftDefinition> _giftDefinition;
    Text _giftCode;
    Text _claimPopupTitleL10NKey;
    Text _claimPopupDescriptionL10NKey;

    FIELDS(Record, _giftId, _giftDefinition, _giftCode, _claimPopupTitleL10NKey, _claimPopupDescriptionL10NKey)
  };

  ReadOnlyList<Shared<LimitedTimeGiftDefinition>> GetGiftDefinitions() const { return _giftDefinitions; }

 private:
  List<Shared<LimitedTimeGiftDefinition>> _giftDefinitions;

  FIELDS(Asset, _giftDefinitions)
};

}  // namespace Corvane::World
