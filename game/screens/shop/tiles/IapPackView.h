#pragma once

#include "engine/scene/Component.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/states/StateAction.h"

namespace Engine {
class Image;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class ButtonUI;
class IapPackBoxViewFlipper;
class IapPackUiResources;
class IapPackViewComponent;
class IapShopSpecialSaleListingCategory;
class SpecialEventTimerComponent;

/// The card of one offer. Its parts fill themselves; its buttons hand the offer, as a `Shared<IapOfferData>`, to
/// operations of the screen.
class IapPackView : public Component {
 public:
  MEMBER_ENUM(IapOfferViewStatus, Default, Pending, NoInternet, PremiumClub);

  static IapOfferViewStatus GetIapViewStatus(const Shared<IapOfferData>& offer);

  /// Any number of times. The picture and the buy button run the buy action.
  virtual void Initialize(Ref<IapPackUiResources> uiResources, Shared<IapOfferData> iapOfferData,
                          StateAction onDetailedViewAction, StateAction onBuyAction, Shared<AssetLoader> assetLoader,
                          bool isContextualShop);
  /// Without a way to buy: the picture runs the one action too.
  void InitializeStaticView(Ref<IapPackUiResources> uiResources, Shared<IapOfferData> iapOfferData,
                            StateAction onClickAction, Shared<AssetLoader> assetLoader);
  /// Only a box can be flipped.
  void SetIapViewFlipped(bool flipped);

  bool GetInitialized() const { return _initialized; }
  Shared<IapOfferData> GetIapOfferData() const { return _iapOfferData; }
  /// The tile counts as seen once all of this is on the screen.
  Ref<RectTransform> GetAnalyticsVisibilityRect() const { return _analyticsVisibilityRect; }

 private:
  void SetUpButtons(const StateAction& onDetailedViewAction, const StateAction& onBuyAction);
  /// The sale may be none.
  void ShowSale(Ref<IapShopSpecialSaleListingCategory> sale, const Shared<AssetLoader>& assetLoader);

  IapCreativeSpriteType _iapCreativeSpriteType = IapCreativeSpriteType::Big;
  List<Ref<IapPackViewComponent>> _viewComponents;
  List<Ref<ButtonUI>> _detailedViewButtons;
  Ref<RectTransform> _analyticsVisibilityRect;
  // Each of these may be missing.
  Ref<Image> _creativeImage;
  Ref<ButtonUI> _creativeButton;
  Ref<ButtonUI> _buyButton;
  Ref<Image> _boxImage;
  Ref<SpecialEventTimerComponent> _specialSaleTimer;
  Ref<IapPackBoxViewFlipper> _iapPackBoxViewFlipper;

  bool _initialized = false;
  IapOfferViewStatus _iapOfferViewStatus = IapOfferViewStatus::Default;
  Shared<IapOfferData> _iapOfferData;

  FIELDS(Component, _iapCreativeSpriteType, _viewComponents, _detailedViewButtons, _analyticsVisibilityRect,
         _creativeImage, _creativeButton, _buyButton, _boxImage, _specialSaleTimer, _iapPackBoxViewFlipper)
};

}  // namespace Corvane::World
