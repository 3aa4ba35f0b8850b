#pragma once

#include "game/screens/shop/lists/IapShopUprightList.h"

namespace Corvane::World {

/// The main list of the shop: the top row, a row for each category, and a closing one. It watches which tiles have been
/// seen, lets one film play, and slides the back button out of the way.
class IapShopCategoryScroller : public IapShopUprightList {
 public:
  void Initialize(Ref<IapShopUiResources> uiResources, Ref<Transform> prefabPoolParent, Ref<Camera> uiCamera,
                  Shared<AssetLoader> assetLoader);
  /// Every offer may be seen for the first time again.
  void ClearList();
  /// It stands at its top afterwards, and every row at its left end.
  void UpdatePacks(const List<ListingCategoryOffers>& main, const List<ListingCategoryOffers>& featured);
  void OnAnyScrollerUpdate();

 protected:
  void FixedUpdate() override;
  void PrepareCell(Ref<IapShopScrollerRowBase> cell) override;
  void OnScrollValueChanged() override;
  void OnForegroundChanged() override { _videoRowsNeedUpdate = true; }

 private:
  List<Ref<IapPackView>> GetShownPackViews() const;
  void ReportSeenOffers();
  void ChooseVideo();
  void MoveBackButton();

  Ref<RectTransform> _backButton;  // may be missing; it rests at a height of 0
  float _backButtonScrollerMoveMultiplier = 1;

  List<Shared<IapOfferData>> _seenIapPackOfferData;
  bool _wasReloaded = false;
  bool _videoRowsNeedUpdate = false;
  float _previousScrollPosition = 0;

  FIELDS(IapShopUprightList, _backButton, _backButtonScrollerMoveMultiplier)
};

}  // namespace Corvane::World
