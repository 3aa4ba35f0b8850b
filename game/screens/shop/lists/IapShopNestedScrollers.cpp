/*
 * Fills the sideways lists: one for a single category, and one that mixes gifts, subscription and
 * featured categories. Both UpdatePacks methods rebuild the rows from nothing, write positions
 * into the shared offer objects, and end with a reload. Initialize passes each scroll on as
 * OnScrollerChanged, which lets an outer list react to movement inside its rows. In the top row a
 * Counters value goes from step to step, so the order of the calls decides the positions.
 */
#include "game/screens/shop/lists/IapShopNestedScrollers.h"

#include "engine/ui/lists/ScrollView.h"
#include "game/analytics/events/ShopRecords.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopListingCategory.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/rows/IapShopTopRowPacksRow.h"

namespace Corvane::World {

void IapShopNestedScroller::Initialize(IapShopListContext context) {
  BecomeSource(std::move(context));
  _scrolled = GetScroller()->GetScrollView()->OnValueChanged.Add(this, [this](Vector2) { OnScrollerChanged.Raise(); });
}

void IapShopCategoryRowScroller::UpdatePacks(Ref<IapShopListingCategory> category,
                                             const List<Shared<IapOfferData>>& offers) {
  _scrollerRows.Clear();
  // Positions count from 0: three offers get X 0, 1 and 2, with 2 as CategoryEndX and XMax. An
  // empty list gives -1, which no offer receives.
  const double last = offers.Count() - 1;
  for (int i = 0; i < offers.Count(); ++i) {
    offers[i]->_iapListPositionData = MakeShared<IapListPositionData>(
        IapListPositionData{.X = static_cast<double>(i),
                            .CategoryEndX = last,
                            .XMax = last,
                            .ShopCategory = ToString(category->GetIapStoreListingType())});
    _scrollerRows.Add(MakeShared<IapShopScrollerPackRowData>(i, category, List<Shared<IapOfferData>>{offers[i]}));
  }
  ReloadAtStart();
}

bool IapShopTopRowScroller::GetShowSubscriptionRow() {
  return ManagerSystem::Instance()->GetGameSubscriptionManager()->IsOnOffer() && OfferActions::FindSubscriptionOffer();
}

void IapShopTopRowScroller::UpdatePacks(const List<ListingCategoryOffers>& featured) {
  _scrollerRows.Clear();
  const bool showsSubscription = GetShowSubscriptionRow();
  // Once true it stays true, so claiming the gift doesn't move its row to the other end at the
  // next update.
  _areGiftsAtTop |= IapUtils::GetShouldDailyGiftsRowBeAtTheTopOfShop();
  const bool areGiftsAlone = featured.IsEmpty() && !showsSubscription;

  Counters counters;
  // This condition and the one near the end exclude each other, so the gifts row is tried once.
  if (_areGiftsAtTop || areGiftsAlone) TakeEdgeColors(TryAddDailyGiftsRow(counters.Row++, areGiftsAlone));
  // With no featured packs the subscription closes the list just when the gifts belong before it;
  // otherwise their turn comes after it.
  if (showsSubscription) AddSubscriptionRow(counters, _areGiftsAtTop && featured.IsEmpty());

  // The total must be known before any offer is placed, as each stores it as XMax. With the
  // subscription at 0, then a category with its own row and one of three offers, this goes from 0
  // to 1 to 4.
  counters.HighestOffer = counters.Offer - 1;
  for (const ListingCategoryOffers& packs : featured) {
    counters.HighestOffer += packs.Category->HasCustomRowPrefab() ? 1 : packs.Offers.Count();
  }
  for (int i = 0; i < featured.Count(); ++i) AddCategoryRow(counters, featured[i], i == featured.Count() - 1);

  if (!_areGiftsAtTop && !areGiftsAlone) TakeEdgeColors(TryAddDailyGiftsRow(counters.Row, true));
  ReloadAtStart();
}

float IapShopTopRowScroller::GetCellViewSize(Ref<RecyclingList> list, int dataIndex) {
  const float size = IapShopNestedScroller::GetCellViewSize(list, dataIndex);
  // A single row is widened to the list's width less its padding, but never shrunk: 300 in a list
  // of 1000 with 40 of padding becomes 960.
  if (_scrollerRows.Count() > 1) return size;

  const float width = list->GetTransform().Cast<RectTransform>()->GetSize().x;
  return std::max(size, width - PaddingAlong(list->GetPadding(), Axis::Horizontal));
}

void IapShopTopRowScroller::PrepareCell(Ref<IapShopScrollerRowBase> cell) {
  if (const auto boxes = cell.As<IapShopTopRowPacksRow>()) boxes->SetScrollerContainer(_scrollerViewport);
}

void IapShopTopRowScroller::TakeEdgeColors(const Shared<IapShopScrollerRowData>& row) const {
  if (!row) return;

  Color color;
  _context.UiResources->GetBackgroundTopEdgeColorForRow(row, color);
  row->SetTopEdgeColor(color);
  _context.UiResources->GetBackgroundBottomEdgeColorForRow(row, color);
  row->SetBottomEdgeColor(color);
}

void IapShopTopRowScroller::AddSubscriptionRow(Counters& counters, bool isLast) {
  TryAddDivider();
  _scrollerRows.Add(MakeShared<IapShopTopRowSubscriptionRowData>(counters.Row == 0, isLast));
  TakeEdgeColors(_scrollerRows.Last());
  ++counters.Offer;
  ++counters.Row;
}

void IapShopTopRowScroller::AddCategoryRow(Counters& counters, const ListingCategoryOffers& packs, bool isLast) {
  // An empty category can't have a row of its own, as that row is built from the first offer.
  const bool hasOwnRow = packs.Category->HasCustomRowPrefab() && !packs.Offers.IsEmpty();
  const int shown = hasOwnRow ? 1 : packs.Offers.Count();
  const double start = counters.Offer;
  for (int i = 0; i < shown; ++i) {
    // With two offers counted before, a category of three gets X 2, 3 and 4, a start of 2 and an
    // end of 4. In a row of its own, just the first offer gets a place.
    packs.Offers[i]->_iapListPositionData =
        MakeShared<IapListPositionData>(IapListPositionData{.X = start + i,
                                                            .CategoryStartX = start,
                                                            .CategoryEndX = start + shown - 1,
                                                            .XMax = static_cast<double>(counters.HighestOffer),
                                                            .IsTopRow = true,
                                                            .ShopCategory = packs.Category->GetId()});
  }
  counters.Offer += shown;

  TryAddDivider();
  const bool isFirst = counters.Row++ == 0;
  if (hasOwnRow) {
    _scrollerRows.Add(
        MakeShared<IapShopTopRowSpecialSaleEventRowData>(packs.Category, packs.Offers.First(), isFirst, isLast));
  } else {
    _scrollerRows.Add(MakeShared<IapShopTopRowPacksRowData>(packs.Category, packs.Offers, isFirst, isLast));
  }
}

REGISTER(IapShopNestedScroller)
REGISTER(IapShopCategoryRowScroller)
REGISTER(IapShopTopRowScroller)

}  // namespace Corvane::World
