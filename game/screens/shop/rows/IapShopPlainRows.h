#pragma once

// The rows that hold no offer.

#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

namespace Corvane::World {

/// The gap between two rows.
class IapShopTopScrollerDividerRow : public IapShopScrollerRowBase {
 public:
  void SetData(Shared<IapShopScrollerRowData>) override {}

  FIELDS(IapShopScrollerRowBase)
};

/// The end of the list.
class IapShopScrollerGiftCodesAndRestoreRow : public IapShopScrollerRowBase {
 public:
  void SetData(Shared<IapShopScrollerRowData> data) override;

 private:
  Ref<Image> _backgroundImage;
  Ref<SceneObject> _giftCodeButton;
  Ref<SceneObject> _restorePurchasesButton;

  FIELDS(IapShopScrollerRowBase, _backgroundImage, _giftCodeButton, _restorePurchasesButton)
};

/// For a store that wants restoring to have a row of its own. No list places it.
class IapShopScrollerRestorePurchasesRow : public IapShopScrollerRowBase {
 public:
  void SetData(Shared<IapShopScrollerRowData> data) override;

 private:
  Ref<Image> _backgroundImage;

  FIELDS(IapShopScrollerRowBase, _backgroundImage)
};

/// Shows one of four reasons why there is nothing to buy.
class NoOffersViewController : public Component {
 public:
  void UpdateView();
  void DisableAllViews();
  void SetActiveView(Ref<SceneObject> view);

 private:
  Ref<SceneObject> ChooseView() const;

  Ref<SceneObject> _offlineView;
  Ref<SceneObject> _loadingView;
  Ref<SceneObject> _noOffersView;
  Ref<SceneObject> _subscriptionActiveView;

  Ref<SceneObject> _currentlyActiveView;

  FIELDS(Component, _offlineView, _loadingView, _noOffersView, _subscriptionActiveView)
};

class IapShopScrollerNoOffersRow : public IapShopScrollerRowBase {
 public:
  void SetData(Shared<IapShopScrollerRowData> data) override;

 private:
  Ref<Image> _backgroundImage;
  Ref<GradientQuadImage> _gradientBackgroundForSubscription;
  Ref<NoOffersViewController> _noOffersViewController;

  FIELDS(IapShopScrollerRowBase, _backgroundImage, _gradientBackgroundForSubscription, _noOffersViewController)
};

}  // namespace Corvane::World
