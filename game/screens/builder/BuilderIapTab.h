#pragma once

#include "game/screens/builder/BuilderTab.h"
#include "game/screens/options/OfferList.h"
#include "game/screens/shop/subscription/SubscriptionOverlay.h"

namespace Corvane::World {

class BuilderState;

/// A tab of the packs that the store lists for the builder. The panel has none unless somebody adds it.
class BuilderIapTab : public BuilderTab, public OfferList {
 public:
  static constexpr const char* TabId = "IAP";

  BuilderIapTab(Ref<BuilderPanel> panel, Shared<IListViewDataAdapter> dataAdapter, OfferAction onIapOfferViewedAction);

  void Initialize(Shared<AssetLoader> assetLoader) override;
  Ref<ListTabButton> GetTabButtonPrefab() const override;
  Text GetId() const override { return TabId; }
  Ref<Sprite> GetIcon(Shared<AssetLoader> assetLoader) const override;
  bool GetIsAvailable() const override;

  void RepopulateData(List<Shared<IapOfferData>> iapOffers);
};

class BuilderIapListViewDataAdapter : public OfferListViewDataAdapter {
 public:
  void SetUp(Ref<ListView> listView) override;
  float GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;

 protected:
  Rows GetRows(Ref<ListView> listView) const override;
};

class BuilderIapListRow : public OfferListRow {
  FIELDS(OfferListRow)
};

/// The last row leads to the whole shop.
class BuilderIapStaticListRow : public CellView {
  FIELDS(CellView)
};

/// The subscription's price over that tab.
class BuilderSubscriptionOverlay : public SubscriptionOverlay {
 public:
  void Initialize(Ref<BuilderState> state, Ref<BuilderPanel> panel);

 protected:
  bool GetIsIapTabActive() const override;

 private:
  Ref<BuilderPanel> _panel;

  FIELDS(SubscriptionOverlay)
};

}  // namespace Corvane::World
