/*
 * Fills a tab's list with a row for each offer and one closing cell, and reports offers as they
 * come into full view. The adapter keeps no offers itself: it reaches them through the tab that
 * the list shows, which must also be an OfferList. Each change of the scroll position leads to a
 * check of the rows.
 */
#include "game/screens/options/OfferList.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/data/shop/IapOfferData.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/shop/subscription/SubscriptionOverlay.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

void OfferListRow::Initialize(Ref<IapPackUiResources> packUiResources, const StateAction& packViewClickAction,
                              const StateAction& buyButtonClickAction, Shared<AssetLoader> assetLoader, int rowIndex,
                              Shared<IapOfferData> offer) {
  _rowIndex = rowIndex;
  _iapPackView->Initialize(packUiResources, offer, packViewClickAction, buyButtonClickAction, assetLoader, false);
}

void OfferList::HandleIapFirstViewed(int rowIndex) {
  // The action is optional; the index must be that of an offer.
  if (_onIapOfferViewedAction) _onIapOfferViewedAction(_iapOffers[rowIndex]);
}

void OfferList::ListRowVisibilityCheck(Ref<TabbedListView> listView) {
  for (int i = 0; i < listView->GetScroller()->GetNumberOfCells(); ++i) {
    Ref<OfferListRow> row;
    if (!ScrollerExtensions::TryGetCellViewAtCellIndex(listView->GetScroller(), i, row)) continue;
    if (!UiUtils::IsFullyVisibleFrom(row->GetVisibilityCheckRect(), listView->GetUiCamera())) continue;
    // The insertion succeeds only for an index that isn't in the set yet, so row 2 is reported
    // once, however often it scrolls out and back.
    if (_seenRows.insert(row->GetRowIndex()).second) HandleIapFirstViewed(row->GetRowIndex());
  }
}

OfferList& OfferListViewDataAdapter::GetOffers(Ref<ListView> listView) {
  // A tab that isn't an OfferList makes this throw std::bad_cast. The reference is good only as
  // long as the tab lives.
  return dynamic_cast<OfferList&>(*listView.Cast<TabbedListView>()->GetTab());
}

bool OfferListViewDataAdapter::IsLast(Ref<ListView> listView, int dataIndex) {
  // With three offers, indices 0 to 2 are offers and 3 is the closing cell. Without offers, index
  // 0 is the closing cell already.
  return dataIndex >= GetOffers(listView).GetIapOffers().Count();
}

void OfferListViewDataAdapter::SetUp(Ref<ListView> listView) {
  const auto list = listView.Cast<TabbedListView>();
  list->SetPadding(SubscriptionOverlay::GetShouldShow(true) ? list->GetIapListWithSubscriptionOverlayPadding()
                                                            : list->GetIapListPadding());
}

int OfferListViewDataAdapter::GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList>) {
  return GetOffers(listView).GetIapOffers().Count() + 1;
}

Ref<CellView> OfferListViewDataAdapter::GetCellView(Ref<ListView> listView, Ref<RecyclingList> scroller,
                                                    int dataIndex) {
  const Rows rows = GetRows(listView);
  // Must come before the offers are indexed below, as this index lies one past their end.
  if (IsLast(listView, dataIndex)) return scroller->GetCellView(rows.Last);

  const auto list = listView.Cast<TabbedListView>();
  const auto row = ScrollerExtensions::GetCellView(scroller, rows.Offer);
  row->Initialize(rows.PackUiResources, list->GetIapPackViewClickAction(), list->GetIapBuyButtonClickAction(),
                  list->GetAssetLoader(), dataIndex, GetOffers(listView).GetIapOffers()[dataIndex]);
  return row;
}

void OfferListViewDataAdapter::HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2) {
  // Takes the place of the base's handling, so section buttons don't follow the list here.
  GetOffers(listView).ListRowVisibilityCheck(listView.Cast<TabbedListView>());
}

REGISTER(ScrollerCellViewWithHeight)
REGISTER(OfferListRow)

}  // namespace Corvane::World
