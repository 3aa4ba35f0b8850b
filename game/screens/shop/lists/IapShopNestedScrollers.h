#pragma once

// The lists that run sideways inside the rows of the main list.

#include "game/screens/shop/lists/IapShopRowList.h"

namespace Corvane::World {

class IapShopNestedScroller : public IapShopRowList {
 public:
  Event<> OnScrollerChanged;

  void Initialize(IapShopListContext context);

 private:
  Connection _scrolled;

  FIELDS(IapShopRowList)
};

/// The offers of one category, one a cell.
class IapShopCategoryRowScroller : public IapShopNestedScroller {
 public:
  /// Writes each offer's place in the row into it.
  void UpdatePacks(Ref<IapShopListingCategory> category, const List<Shared<IapOfferData>>& offers);

  FIELDS(IapShopNestedScroller)
};

/// The shop window: the subscription and the featured categories, with the daily gift before them if it can be claimed
/// at any time of the visit, and else behind them.
class IapShopTopRowScroller : public IapShopNestedScroller {
 public:
  static bool GetShowSubscriptionRow();

  /// Writes each shown offer's place in the row into it.
  void UpdatePacks(const List<ListingCategoryOffers>& featured);

  /// What stands there alone, as for members, has the whole window.
  float GetCellViewSize(Ref<RecyclingList> list, int dataIndex) override;

 protected:
  void PrepareCell(Ref<IapShopScrollerRowBase> cell) override;

 private:
  /// How far the building has come. Dividers are no rows here, and the subscription counts as an offer.
  struct Counters {
    int Row = 0;
    int Offer = 0;
    int HighestOffer = 0;
  };

  void TakeEdgeColors(const Shared<IapShopScrollerRowData>& row) const;
  void AddSubscriptionRow(Counters& counters, bool isLast);
  void AddCategoryRow(Counters& counters, const ListingCategoryOffers& packs, bool isLast);

  Ref<RectTransform> _scrollerViewport;  // what can be seen of it
  bool _areGiftsAtTop = false;           // a claimed one still has to be shown

  FIELDS(IapShopNestedScroller, _scrollerViewport)
};

}  // namespace Corvane::World
