#pragma once

#include "engine/core/OrderedMap.h"
#include "game/screens/shop/lists/IapShopUprightList.h"

namespace Corvane::World {

/// The shop as one upright list of all rows, for a screen with a tab for each category. No screen has it at present.
class IapShopPacksScroller : public IapShopUprightList {
 public:
  using PacksByCategory = OrderedMap<Ref<IapShopCategory>, List<Shared<IapOfferData>>>;
  using CategoryAction = std::function<void(Ref<IapShopCategory>)>;

  /// The action is told the category at the top of the view, whenever that is another.
  void Initialize(Ref<IapShopUiResources> uiResources, Ref<Transform> prefabPoolParent, Ref<Camera> uiCamera,
                  CategoryAction onScrollViewChange, Shared<AssetLoader> assetLoader);
  void ClearList();
  /// A small offer that finds no partner for its row is made a big one.
  void UpdatePacks(const PacksByCategory& packsByCategory);
  /// Of its first and its last row. False, and all zero, without rows.
  bool TryGetTopAndBottomRowEdgeColors(Color& top, Color& bottom) const;

 protected:
  void OnScrollValueChanged() override;
  void OnForegroundChanged() override { ChooseVideo(); }
  void OnJumpedTo(Ref<IapShopCategory> category) override { _currentCategory = category; }

 private:
  void AddRows(const PacksByCategory& packsByCategory);
  void AddOfferRows(const List<Shared<IapOfferData>>& offers, int& rowIndex);
  void GiveEdgeColors() const;
  Color FindTopEdgeColorFrom(int index) const;
  void TellCategory();
  void ReportSeenRows();
  void ChooseVideo();

  int _additionalPaddingForSubscriptionBanner = 250;

  CategoryAction _onScrollViewChange;
  Ref<IapShopCategory> _currentCategory;
  List<int> _seenRows;

  FIELDS(IapShopUprightList, _additionalPaddingForSubscriptionBanner)
};

}  // namespace Corvane::World
