/*
 * Serves a recycling list from _scrollerRows: the list asks by index for the height of a row and
 * for a cell that shows it. BecomeSource has to come first, since heights, prefabs and the daily
 * gifts row all read _context. A subclass then fills _scrollerRows and calls ReloadAtStart to have
 * the list read them again.
 */
#include "game/screens/shop/lists/IapShopRowList.h"

#include "game/data/config/FeatureFlags.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/rows/IapShopScrollerRowBase.h"
#include "game/screens/shop/tiles/IapPackViewPrefabPool.h"

namespace Corvane::World {

List<Ref<IapShopScrollerRowBase>> IapShopRowList::GetShownCells() const {
  List<Ref<IapShopScrollerRowBase>> cells;
  const CellRange shown = _scroller->GetActiveRange();
  for (int index = shown.First; index < shown.End; ++index) {
    // An index whose cell is missing or of another class is passed over, so there can be fewer
    // cells than indices. The range stops before End: First 2 and End 5 give rows 2, 3 and 4.
    if (const auto cell = _scroller->FindCellView(index).As<IapShopScrollerRowBase>()) cells.Add(cell);
  }
  return cells;
}

void IapShopRowList::GatherPackViews(List<Ref<IapPackView>>& views) const {
  for (const Ref<IapShopScrollerRowBase> cell : GetShownCells()) cell->GatherPackViews(views);
}

float IapShopRowList::GetCellViewSize(Ref<RecyclingList>, int dataIndex) {
  return _context.UiResources->GetDefaultRowHeight(_scrollerRows[dataIndex]);
}

Ref<CellView> IapShopRowList::GetCellView(Ref<RecyclingList>, int dataIndex) {
  const Shared<IapShopScrollerRowData> row = _scrollerRows[dataIndex];
  const auto cell =
      _scroller->GetCellView(_context.UiResources->GetIapShopScrollerRowPrefab(row)).Cast<IapShopScrollerRowBase>();
  // A recycled cell comes back already set up, so it skips this. Setting up has to precede
  // SetData, which may need the pool and the resources in the context.
  if (!cell->IsInitialized()) {
    cell->Initialize({_context, _packViewClickAction, _buyButtonClickAction});
    PrepareCell(cell);
  }
  cell->SetData(row);
  return cell;
}

void IapShopRowList::Destroyed() {
  if (_context.PackViewPrefabPool) _context.PackViewPrefabPool->Dispose();
}

void IapShopRowList::BecomeSource(IapShopListContext context) {
  _context = std::move(context);
  _scroller->SetSource(this);
}

void IapShopRowList::ReloadAtStart(float extraBottomPadding) {
  Padding padding = _scroller->GetPadding();
  // Counted from the authored value and not from the present padding, so that extra room does not
  // add up: 40 authored and 250 extra give 290, and the next reload without extra gives 40 again.
  padding.y = static_cast<float>(_defaultBottomPadding) + extraBottomPadding;  // the bottom
  _scroller->SetPadding(padding);
  _scroller->ReloadData();
}

void IapShopRowList::TryAddDivider() {
  if (!_scrollerRows.IsEmpty()) _scrollerRows.Add(MakeShared<IapShopTopScrollerDividerRowData>());
}

Shared<IapShopScrollerRowData> IapShopRowList::TryAddDailyGiftsRow(int rowIndex, bool isLastRow) {
  if (!FeatureFlags::Instance()->IsDailyGiftsEnabled()) return nullptr;

  const bool isExpanded = ManagerSystem::Instance()->GetDailyGiftsManager()->IsClaimableGiftAvailable();
  TryAddDivider();
  _scrollerRows.Add(MakeShared<IapShopScrollerDailyGiftsRowData>(_context.UiResources->GetDailyGiftShopCategory(),
                                                                 isExpanded, rowIndex, isLastRow));
  return _scrollerRows.Last();
}

REGISTER(IapShopRowList)

}  // namespace Corvane::World
