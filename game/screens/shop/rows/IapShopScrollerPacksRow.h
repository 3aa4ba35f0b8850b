#pragma once

#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

namespace Corvane::World {

/// A cell of cards, one a column. Offers beyond its columns are left out.
class IapShopScrollerPacksRow : public IapShopScrollerRowBase {
 public:
  void SetData(Shared<IapShopScrollerRowData> data) override;
  void OnScrollerUpdate(bool shouldBeActive) override;

  /// -1 while it waits to be used again.
  int GetRowIndex() const { return _rowIndex; }
  ReadOnlyList<Shared<IapOfferData>> GetDisplayedIapOffers() const { return _displayedIapOffers; }
  /// In the single list it counts as seen once all of this is on the screen.
  Ref<RectTransform> GetVisibilityCheckRect() const { return _visibilityCheckRect; }

 protected:
  void Disabled() override;

 private:
  List<Ref<RectTransform>> _columnContainers;
  Ref<RectTransform> _visibilityCheckRect;

  int _rowIndex = -1;
  List<Shared<IapOfferData>> _displayedIapOffers;

  FIELDS(IapShopScrollerRowBase, _columnContainers, _visibilityCheckRect)
};

class IapShopScrollerVideoPacksRow : public IapShopScrollerPacksRow, public IVideoContentRow {
 public:
  Ref<RectTransform> GetVideoVisibilityCheckRect() const override { return _videoVisibilityCheckRect; }

 private:
  Ref<RectTransform> _videoVisibilityCheckRect;

  FIELDS(IapShopScrollerPacksRow, _videoVisibilityCheckRect)
};

}  // namespace Corvane::World
