/*
 * Declares a cell that joins the shared row interface with the film interface, so a list can fill
 * it, ask which area must be visible, and then tell it whether to play.
 */
#pragma once

#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

namespace Corvane::World {

class IapShopSubscriptionView;
class SubscriptionVideo;

/// The subscription in the top row.
class IapShopTopRowSubscriptionRow : public IapShopScrollerRowBase, public IVideoContentRow {
 public:
  void SetData(Shared<IapShopScrollerRowData> data) override;
  void OnScrollerUpdate(bool shouldBeActive) override;
  Ref<RectTransform> GetVideoVisibilityCheckRect() const override { return _videoVisibilityCheckRect; }

 private:
  Ref<GradientQuadImage> _backgroundGradient;
  Ref<IapShopSubscriptionView> _subscriptionView;
  Ref<SubscriptionVideo> _video;
  Ref<RectTransform> _videoVisibilityCheckRect;

  // The last value given to OnScrollerUpdate; it starts false, so a first call with false does
  // nothing.
  bool _shouldVideoBeActive = false;

  FIELDS(IapShopScrollerRowBase, _backgroundGradient, _subscriptionView, _video, _videoVisibilityCheckRect)
};

}  // namespace Corvane::World
