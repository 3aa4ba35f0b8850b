#pragma once

#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/options/OfferList.h"
#include "game/screens/shop/subscription/SubscriptionOverlay.h"

namespace Corvane::World {

/// A tab of the packs that the store lists for the creator.
class CharacterCustomizationIapTab : public CharacterCustomizationTab, public OfferList {
 public:
  CharacterCustomizationIapTab(Ref<CharacterCustomizationState> state, Shared<IListViewDataAdapter> dataAdapter,
                               OfferAction iapOfferViewedAction);

  void Initialize(Shared<AssetLoader> assetLoader) override;
  Ref<ListTabButton> GetTabButtonPrefab() const override;
  Text GetId() const override { return "IAP"; }
  Ref<Sprite> GetIcon(Shared<AssetLoader> assetLoader) const override;
  bool GetIsAvailable() const override;

  void RepopulateData();
  /// By the id of the offer's main pack.
  bool TryGetIapOffer(const Text& iapId, Shared<IapOfferData>& offer) const;
  /// Does nothing for a pack that it doesn't list.
  void ScrollToInstant(const Text& iapId);
};

class CharacterCustomizationIapListViewDataAdapter : public OfferListViewDataAdapter {
 public:
  void SetUp(Ref<ListView> listView) override;
  float GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;
  void HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2 normalizedPosition) override;

 protected:
  Rows GetRows(Ref<ListView> listView) const override;
};

class CharacterCustomizationIapListRow : public OfferListRow {
  FIELDS(OfferListRow)
};

/// The last row, which is all content.
class CharacterCustomizationIapStaticListRow : public ScrollerCellViewWithHeight {
  FIELDS(ScrollerCellViewWithHeight)
};

/// The subscription's price over that tab.
class CharacterCustomizationSubscriptionOverlay : public SubscriptionOverlay {
 public:
  void Initialize(Ref<CharacterCustomizationState> state);

 protected:
  bool GetIsIapTabActive() const override;

 private:
  Ref<CharacterCustomizationState> _state;

  FIELDS(SubscriptionOverlay)
};

}  // namespace Corvane::World
