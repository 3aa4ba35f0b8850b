/*
 * Builds a list of offers grouped by category and follows its scrolling. UpdatePacks adds the
 * rows, then settles their edge colours, then reloads; the colours need all rows in place, as a
 * row may take one from a later row. While scrolling, the topmost category is passed to a
 * callback, rows seen in full for the first time raise an event for each displayed offer, and one
 * video at most is turned on.
 */
#include "game/screens/shop/lists/IapShopPacksScroller.h"

#include "game/data/shop/IapOfferData.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/lists/IapShopNestedScrollers.h"
#include "game/screens/shop/rows/IapShopScrollerPacksRow.h"

namespace Corvane::World {

void IapShopPacksScroller::Initialize(Ref<IapShopUiResources> uiResources, Ref<Transform> prefabPoolParent,
                                      Ref<Camera> uiCamera, CategoryAction onScrollViewChange,
                                      Shared<AssetLoader> assetLoader) {
  _onScrollViewChange = std::move(onScrollViewChange);
  InitializeList(uiResources, prefabPoolParent, uiCamera, assetLoader);
}

void IapShopPacksScroller::ClearList() {
  _scrollerRows.Clear();
  _seenRows.Clear();
}

void IapShopPacksScroller::UpdatePacks(const PacksByCategory& packsByCategory) {
  ClearList();
  AddRows(packsByCategory);
  GiveEdgeColors();
  ReloadAtStart(IapShopTopRowScroller::GetShowSubscriptionRow() ? _additionalPaddingForSubscriptionBanner : 0);
  // Forgotten so that the callback is told the first category again, even when it is the one from
  // before the update.
  _currentCategory = nullptr;
  TellCategory();
}

bool IapShopPacksScroller::TryGetTopAndBottomRowEdgeColors(Color& top, Color& bottom) const {
  top = bottom = Color::Clear;
  if (_scrollerRows.IsEmpty()) return false;

  top = _scrollerRows.First()->GetTopEdgeColor();
  bottom = _scrollerRows.Last()->GetBottomEdgeColor();
  return true;
}

void IapShopPacksScroller::OnScrollValueChanged() {
  // During an animated move the callback and the seen rows wait, while the video choice goes on.
  if (!IsAnimating()) {
    TellCategory();
    ReportSeenRows();
  }
  ChooseVideo();
}

void IapShopPacksScroller::AddRows(const PacksByCategory& packsByCategory) {
  const bool areGiftsAtTop = IapUtils::GetShouldDailyGiftsRowBeAtTheTopOfShop();
  const bool isEmpty = packsByCategory.IsEmpty() && !IapShopTopRowScroller::GetShowSubscriptionRow();
  if (areGiftsAtTop || isEmpty) TryAddDailyGiftsRow(0, false);
  // Both cases end here with a closing row: no packs or gift codes follow.
  if (isEmpty || IsSubscriptionActive()) {
    TryAddDivider();
    return _scrollerRows.Add(MakeShared<IapShopScrollerNoOffersRowData>());
  }

  // Runs on across categories, so that an index stands for one row in _seenRows.
  int rowIndex = 0;
  for (const auto& [category, offers] : packsByCategory) {
    TryAddDivider();
    if (const auto sale = category.As<IapShopSpecialSaleCategory>())
      _scrollerRows.Add(MakeShared<IapShopScrollerSpecialSaleEventRowData>(sale));
    AddOfferRows(offers, rowIndex);
  }
  if (!areGiftsAtTop) TryAddDailyGiftsRow(0, false);
  if (const auto giftCodes = MakeGiftCodeRow()) {
    TryAddDivider();
    _scrollerRows.Add(giftCodes);
  }
}

void IapShopPacksScroller::AddOfferRows(const List<Shared<IapOfferData>>& offers, int& rowIndex) {
  const auto isSmall = [&](int i) { return i < offers.Count() && offers[i]->_tileType == TileType::Small; };
  // Small, Small, Small, Big becomes a pair, then two single rows. The third has no partner and is
  // made Big, which is written into the shared offer and so outlasts this list.
  for (int i = 0; i < offers.Count(); ++i) {
    List<Shared<IapOfferData>> row = {offers[i]};
    if (isSmall(i) && isSmall(i + 1)) {
      row.Add(offers[++i]);
    } else {
      offers[i]->_tileType = TileType::Big;
    }
    _scrollerRows.Add(MakeShared<IapShopScrollerPackRowData>(rowIndex++, nullptr, row));
  }
}

// A row without colours of its own leads from the row above to the next one that has some.
void IapShopPacksScroller::GiveEdgeColors() const {
  const Ref<IapShopUiResources> resources = _context.UiResources;
  Color above = resources->GetScrollerBackgroundColor();
  // Between a row ending in red and one starting in blue, a row without colours gets red on top
  // and blue below. Its bottom then serves as the colour above the next row.
  for (int index = 0; index < _scrollerRows.Count(); ++index) {
    const Shared<IapShopScrollerRowData> row = _scrollerRows[index];
    Color own;
    row->SetTopEdgeColor(resources->GetBackgroundTopEdgeColorForRow(row, own) ? own : above);
    row->SetBottomEdgeColor(resources->GetBackgroundBottomEdgeColorForRow(row, own) ? own
                                                                                    : FindTopEdgeColorFrom(index + 1));
    above = row->GetBottomEdgeColor();
  }
}

// An index past the end is allowed: the last row then leads into the scroller's background.
Color IapShopPacksScroller::FindTopEdgeColorFrom(int index) const {
  for (Color color; index < _scrollerRows.Count(); ++index) {
    if (_context.UiResources->GetBackgroundTopEdgeColorForRow(_scrollerRows[index], color)) return color;
  }
  return _context.UiResources->GetScrollerBackgroundColor();
}

void IapShopPacksScroller::TellCategory() {
  // Starts at the first active row. Where rows there have no category, the next one below that has
  // one is taken; if none follows, the current category stays.
  for (int index = GetScroller()->GetActiveRange().First; index < _scrollerRows.Count(); ++index) {
    const Ref<IapShopCategory> category = _scrollerRows[index]->GetShopCategory();
    if (!category) continue;

    if (std::exchange(_currentCategory, category) != category && _onScrollViewChange) _onScrollViewChange(category);
    return;
  }
}

void IapShopPacksScroller::ReportSeenRows() {
  for (const Ref<IapShopScrollerRowBase> cell : GetShownCells()) {
    const auto row = cell.As<IapShopScrollerPacksRow>();
    if (!row || _seenRows.Contains(row->GetRowIndex()) || !IsFullyVisible(row->GetVisibilityCheckRect())) continue;

    _seenRows.Add(row->GetRowIndex());
    for (const Shared<IapOfferData>& offer : row->GetDisplayedIapOffers()) OnIapFirstSeen.Raise(offer);
  }
}

void IapShopPacksScroller::ChooseVideo() {
  List<Ref<IapShopScrollerRowBase>> rows = GetShownCells();
  rows.RemoveAll([](const Ref<IapShopScrollerRowBase>& row) { return !row.As<IVideoContentRow>(); });

  const Ref<IapShopScrollerRowBase> closest = FindClosest(rows);
  // Every shown row with a video is told, so that the others are turned off. A closest row that
  // isn't fully visible is turned off as well.
  for (const Ref<IapShopScrollerRowBase> row : rows) {
    row->OnScrollerUpdate(IsStateInForeground() && row == closest &&
                          IsFullyVisible(row.As<IVideoContentRow>()->GetVideoVisibilityCheckRect()));
  }
}

REGISTER(IapShopPacksScroller)

}  // namespace Corvane::World
