#pragma once

#include "engine/ui/lists/ScrollMotion.h"
#include "game/screens/shop/lists/IapShopRowList.h"

namespace Corvane::World {

/// What both layouts of the shop share: the pool of tiles, jumps, and what they tell their screen.
class IapShopUprightList : public IapShopRowList {
 public:
  /// Whenever it arrives there.
  Event<> OnScrolledToBottom;
  /// Once for each offer between two reloads.
  Event<Shared<IapOfferData>> OnIapFirstSeen;
  Event<bool> OnSubscriptionRowVisibilityChanged;

  static bool GetShouldRestorePurchasesButtonBeVisible() { return false; }
  ScrollMovement GetScrollRectMovementType() const;
  void SetScrollRectMovementType(ScrollMovement movement);
  Ref<RectTransform> GetContent() const;

  /// No film plays while the screen is in the back.
  void OnForegroundStatusChange(bool isForeground);

  // Jumps go to this list's own rows, never to those of a list inside it. They say whether there was such a row.

  /// The predicate may be none.
  template <class T>
  bool TryJumpToRowOfType(std::function<bool(const T&)> predicate, Shared<T>& row, bool animate, float offset) {
    for (int index = 0; index < _scrollerRows.Count(); ++index) {
      row = _scrollerRows[index].As<T>();
      if (!row || (predicate && !predicate(*row))) continue;

      JumpToDataIndex(index, animate, offset);
      return true;
    }
    row = nullptr;
    return false;
  }
  /// False during another jump.
  bool TryJumpToCategory(Ref<IapShopCategory> category, bool animate);
  bool TryJumpToIapOffer(const Shared<IapOfferData>& offer);
  /// The offset is a share of the cell when it is animated, else of the view.
  void JumpToDataIndex(int dataIndex, bool animate, float offset);
  bool IsAnimating() const { return GetScroller()->IsJumping(); }

 protected:
  void InitializeList(Ref<IapShopUiResources> uiResources, Ref<Transform> prefabPoolParent, Ref<Camera> uiCamera,
                      Shared<AssetLoader> assetLoader);
  /// After the test for the bottom.
  virtual void OnScrollValueChanged() = 0;
  virtual void OnForegroundChanged() = 0;
  /// The category may be none.
  virtual void OnJumpedTo(Ref<IapShopCategory> /*category*/) {}

  bool IsStateInForeground() const { return _isStateInForeground; }
  /// False for a rectangle that is missing.
  bool IsFullyVisible(Ref<RectTransform> rect) const;
  /// The first of those that are nearest to the middle of the list, or none.
  template <class T>
  Ref<T> FindClosest(const List<Ref<T>>& candidates) const {
    Ref<T> closest;
    for (const Ref<T> candidate : candidates) {
      if (!closest || GetSquaredDistanceTo(candidate) < GetSquaredDistanceTo(closest)) closest = candidate;
    }
    return closest;
  }
  static bool IsSubscriptionActive();
  /// None unless a code can be redeemed.
  static Shared<IapShopScrollerRowData> MakeGiftCodeRow();

 private:
  float GetSquaredDistanceTo(Ref<Component> other) const;
  void HandleScrollValue(Vector2 normalizedPosition);

  bool _hasScrolledToBottom = false;
  bool _isStateInForeground = true;
  Connection _scrolled;
  Connection _cellVisibilityChanged;

  FIELDS(IapShopRowList)
};

}  // namespace Corvane::World
