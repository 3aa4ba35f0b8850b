#pragma once

#include "engine/ui/lists/RecyclingList.h"
#include "game/screens/shop/rows/IapShopRowData.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

class IapPackView;
class IapShopScrollerRowBase;

/// What every list of the shop is: rows of data, shown by the cells that the resources name.
class IapShopRowList : public Component, public ICellSource {
 public:
  bool IsInitialized() const { return _context.UiResources != nullptr; }
  Ref<RecyclingList> GetScroller() const { return _scroller; }
  ReadOnlyList<Shared<IapShopScrollerRowData>> GetRows() const { return _scrollerRows; }
  /// From first to last.
  List<Ref<IapShopScrollerRowBase>> GetShownCells() const;
  /// Adds the tiles of those.
  void GatherPackViews(List<Ref<IapPackView>>& views) const;

  int GetNumberOfCells(Ref<RecyclingList>) override { return _scrollerRows.Count(); }
  float GetCellViewSize(Ref<RecyclingList>, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<RecyclingList>, int dataIndex) override;

 protected:
  /// All lists of a screen share the pool; it outlasts this.
  void Destroyed() override;
  /// Once for each cell, before its first data.
  virtual void PrepareCell(Ref<IapShopScrollerRowBase> /*cell*/) {}

  void BecomeSource(IapShopListContext context);
  /// With so much more room at the bottom than is authored.
  void ReloadAtStart(float extraBottomPadding = 0);
  /// Not as the first row.
  void TryAddDivider();
  /// With its divider. None while there are no daily gifts in this build.
  Shared<IapShopScrollerRowData> TryAddDailyGiftsRow(int rowIndex, bool isLastRow);

  IapShopListContext _context;
  List<Shared<IapShopScrollerRowData>> _scrollerRows;

 private:
  Ref<RecyclingList> _scroller;
  int _defaultBottomPadding = 0;
  StateAction _packViewClickAction;  // for the tiles of this list's own cells
  StateAction _buyButtonClickAction;

  FIELDS(Component, _scroller, _defaultBottomPadding, _packViewClickAction, _buyButtonClickAction)
};

}  // namespace Corvane::World
