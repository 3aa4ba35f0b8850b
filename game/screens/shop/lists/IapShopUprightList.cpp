/*
 * Moves an upright list to a wanted row and turns the raw signals of its scroll view into events
 * for the screen. A jump searches _scrollerRows from the top, hands the index to JumpToDataIndex
 * and then tells the subclass through OnJumpedTo. Scrolling arrives in HandleScrollValue, which
 * looks for the bottom before the subclass has its turn. InitializeList has to run before any of
 * this, because it supplies the context and connects the signals.
 */
#include "game/screens/shop/lists/IapShopUprightList.h"

#include <algorithm>

#include "engine/ui/lists/ScrollView.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/monetization/coupons/CouponManager.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/rows/IapShopTopRowSubscriptionRow.h"
#include "game/screens/shop/tiles/IapPackViewPrefabPool.h"

namespace Corvane::World {

ScrollMovement IapShopUprightList::GetScrollRectMovementType() const {
  return GetScroller()->GetScrollView()->GetMovement();
}

void IapShopUprightList::SetScrollRectMovementType(ScrollMovement movement) {
  GetScroller()->GetScrollView()->SetMovement(movement);
}

Ref<RectTransform> IapShopUprightList::GetContent() const { return GetScroller()->GetScrollView()->GetContent(); }

void IapShopUprightList::OnForegroundStatusChange(bool isForeground) {
  // Stored before the hook runs, so that an override that asks IsStateInForeground gets the new
  // state. The hook runs even if the state is the same as before.
  _isStateInForeground = isForeground;
  OnForegroundChanged();
}

bool IapShopUprightList::TryJumpToCategory(Ref<IapShopCategory> category, bool animate) {
  if (IsAnimating()) return false;

  for (int index = 0; index < _scrollerRows.Count(); ++index) {
    // Rows without a category return none as well, so without the first test a missing category
    // would match the first such row.
    if (!category || _scrollerRows[index]->GetShopCategory() != category) continue;

    // A row with a divider above it is reached by way of the divider, so that the gap comes into
    // view too. With an offer at 0, a divider at 1 and the daily gifts at 2, the jump goes to 1.
    // TryAddDivider puts no divider at 0, so 2 is the first index that can have one before it.
    if (index >= 2 && _scrollerRows[index - 1].As<IapShopTopScrollerDividerRowData>()) {
      JumpToDataIndex(index - 1, animate, _context.UiResources->GetScrollerAutoScrollOffset());
    } else {
      JumpToDataIndex(index, animate, 0);
    }
    OnJumpedTo(category);
    return true;
  }
  return false;
}

bool IapShopUprightList::TryJumpToIapOffer(const Shared<IapOfferData>& offer) {
  // Compares the packs and not the offer objects, so an offer built anew for the same pack still
  // finds its row.
  const auto holdsPack = [&](const IapShopScrollerPackRowData& row) {
    return std::ranges::any_of(row.IapOfferDataList.Items(), [&](const Shared<IapOfferData>& held) {
      return held->_worldIapPack == offer->_worldIapPack;
    });
  };
  Shared<IapShopScrollerPackRowData> row;
  if (!TryJumpToRowOfType<IapShopScrollerPackRowData>(holdsPack, row, true, 0)) return false;

  OnJumpedTo(row->GetShopCategory());
  return true;
}

// Fills one of the two offsets and leaves the other at its default. An offset of 0.5 becomes
// CellOffset over 1 second when animated, and ViewOffset in 0 seconds when not.
void IapShopUprightList::JumpToDataIndex(int dataIndex, bool animate, float offset) {
  Jump jump;
  (animate ? jump.CellOffset : jump.ViewOffset) = offset;
  jump.Seconds = animate ? 1 : 0;
  GetScroller()->JumpToDataIndex(dataIndex, jump);
}

void IapShopUprightList::InitializeList(Ref<IapShopUiResources> uiResources, Ref<Transform> prefabPoolParent,
                                        Ref<Camera> uiCamera, Shared<AssetLoader> assetLoader) {
  constexpr int TilesOfEachLayout = 4;
  const Ref<ScrollView> view = GetScroller()->GetScrollView();
  // The context names this list's own view as the parent scroller, which rows with a list inside
  // pass on to their grid helper.
  BecomeSource({uiResources, MakeShared<IapPackViewPrefabPool>(uiResources, prefabPoolParent, TilesOfEachLayout),
                uiCamera, view, assetLoader});

  _scrolled = view->OnValueChanged.Add(this, &IapShopUprightList::HandleScrollValue);
  _cellVisibilityChanged = GetScroller()->OnCellVisibilityChanged.Add(this, [this](Ref<CellView> cell) {
    if (cell.As<IapShopTopRowSubscriptionRow>()) OnSubscriptionRowVisibilityChanged.Raise(cell->IsShown());
  });
}

bool IapShopUprightList::IsFullyVisible(Ref<RectTransform> rect) const {
  return rect && UiUtils::IsFullyVisibleFrom(rect, _context.UiCamera);
}

bool IapShopUprightList::IsSubscriptionActive() {
  return ManagerSystem::Instance()->GetGameSubscriptionManager()->IsSubscriptionActive();
}

Shared<IapShopScrollerRowData> IapShopUprightList::MakeGiftCodeRow() {
  // The configuration and the coupon manager must both agree, else there is no row. The restore
  // flag is false at present, so the row shows the gift code button alone.
  if (!Current::Section(&ConfigQ::_giftCodesConfiguration)->_giftCodesEnabled) return nullptr;
  if (!ManagerSystem::Instance()->GetCouponManager()->CanShowCouponRedeemButton()) return nullptr;
  return MakeShared<IapShopScrollerGiftCodesAndRestoreRowData>(GetShouldRestorePurchasesButtonBeVisible(), true);
}

// The root is left out because the results are merely compared with each other: a way of (3, 4, 0)
// gives 25 and is nearer than (6, 0, 0) with 36.
float IapShopUprightList::GetSquaredDistanceTo(Ref<Component> other) const {
  const Vector3 way = other->GetTransform()->GetPosition() - GetTransform()->GetPosition();
  return way.x * way.x + way.y * way.y + way.z * way.z;
}

void IapShopUprightList::HandleScrollValue(Vector2 normalizedPosition) {
  // The exchange stores the new state and yields the old one, so the event marks an arrival and
  // not a stay. Heights of 0.2, 0, -0.1, 0.3 and 0 raise it twice, at the first 0 and at the last;
  // a pull beyond the end still counts as the bottom.
  const bool wasAtBottom = std::exchange(_hasScrolledToBottom, normalizedPosition.y <= 0);
  if (_hasScrolledToBottom && !wasAtBottom) OnScrolledToBottom.Raise();
  OnScrollValueChanged();
}

REGISTER(IapShopUprightList, &IapShopUprightList::OnForegroundStatusChange)

}  // namespace Corvane::World
