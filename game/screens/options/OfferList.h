#pragma once

// The packs that a tab of a panel sells.

#include <functional>
#include <unordered_set>

#include "game/screens/options/ScrollerCellViewWithHeight.h"
#include "game/screens/options/TabbedListView.h"

namespace Corvane::World {

class IapPackUiResources;
class IapPackView;
struct IapOfferData;

/// One offer.
class OfferListRow : public ScrollerCellViewWithHeight {
 public:
  void Initialize(Ref<IapPackUiResources> packUiResources, const StateAction& packViewClickAction,
                  const StateAction& buyButtonClickAction, Shared<AssetLoader> assetLoader, int rowIndex,
                  Shared<IapOfferData> offer);

  /// The row counts as seen once all of this is on the screen.
  Ref<RectTransform> GetVisibilityCheckRect() const { return _visibilityCheckRect; }
  int GetRowIndex() const { return _rowIndex; }

 private:
  Ref<IapPackView> _iapPackView;
  Ref<RectTransform> _visibilityCheckRect;

  int _rowIndex = -1;

  FIELDS(ScrollerCellViewWithHeight, _iapPackView, _visibilityCheckRect)
};

/// What such a tab lists. Each row is reported when it is first seen whole, once in a visit.
class OfferList {
 public:
  using OfferAction = std::function<void(Shared<IapOfferData>)>;

  ReadOnlyList<Shared<IapOfferData>> GetIapOffers() const { return _iapOffers; }
  const std::unordered_set<int>& GetSeenRows() const { return _seenRows; }
  void HandleIapFirstViewed(int rowIndex);
  void ListRowVisibilityCheck(Ref<TabbedListView> listView);

 protected:
  explicit OfferList(OfferAction onIapOfferViewedAction) : _onIapOfferViewedAction(std::move(onIapOfferViewedAction)) {}
  void SetIapOffers(List<Shared<IapOfferData>> offers) { _iapOffers = offers; }

 private:
  OfferAction _onIapOfferViewedAction;
  std::unordered_set<int> _seenRows;
  List<Shared<IapOfferData>> _iapOffers;
};

/// Lays it out: a row for each offer, and a last one that is always the same.
class OfferListViewDataAdapter : public TabbedListViewDataAdapter {
 public:
  void SetUp(Ref<ListView> listView) override;
  int GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList> scroller) override;
  Ref<CellView> GetCellView(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;
  void HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2 normalizedPosition) override;

 protected:
  struct Rows {
    Ref<OfferListRow> Offer;
    Ref<CellView> Last;
    Ref<IapPackUiResources> PackUiResources;
  };
  virtual Rows GetRows(Ref<ListView> listView) const = 0;

  static OfferList& GetOffers(Ref<ListView> listView);
  static bool IsLast(Ref<ListView> listView, int dataIndex);
};

}  // namespace Corvane::World
