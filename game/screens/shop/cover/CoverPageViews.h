#pragma once

#include "engine/scene/Component.h"
#include "game/states/StateAction.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class IapPackUiResources;
class IapPackView;
class IapShopSpecialSaleListingCategory;
class SpecialEventTimerComponent;
class WorldIapPack;
struct IapOfferData;

/// Shows the one of two boxes that has the offer's size, and hides the other.
Ref<IapPackView> ShowCoverPageBox(const Shared<IapOfferData>& offer, Ref<IapPackView> big, Ref<IapPackView> small);

/// The cover page in a sale's colours: its banner, discount, countdown and figure, around the featured offer.
class SpecialSaleEventCoverPageView : public Component {
 public:
  /// Its text takes the percentage.
  static constexpr const char* DiscountTextLocalizationKey = "klww.offers.discount.description";

  void Initialize(Ref<IapPackUiResources> uiResources, const Shared<IapOfferData>& offer,
                  const StateAction& detailedViewAction, const StateAction& purchaseAction,
                  Ref<IapShopSpecialSaleListingCategory> sale, const Shared<AssetLoader>& assetLoader);

 private:
  void ShowEffect(Ref<IapShopSpecialSaleListingCategory> sale, const Shared<AssetLoader>& assetLoader);
  void ShowBanner(Ref<IapShopSpecialSaleListingCategory> sale, const Shared<AssetLoader>& assetLoader);

  Ref<Image> _bannerBackgroundImage;
  Ref<Label> _bannerMainText;
  Ref<Image> _bannerDiscountBackgroundImage;
  Ref<Label> _bannerDiscountText;
  Ref<SpecialEventTimerComponent> _timerComponent;
  Ref<Transform> _vfxHolder;
  Ref<Image> _characterCreativeImage;
  Ref<Image> _patternImage;
  Ref<Image> _patternColorImage;
  Ref<IapPackView> _bigBoxView;
  Ref<IapPackView> _smallBoxView;

  FIELDS(Component, _bannerBackgroundImage, _bannerMainText, _bannerDiscountBackgroundImage, _bannerDiscountText,
         _timerComponent, _vfxHolder, _characterCreativeImage, _patternImage, _patternColorImage, _bigBoxView,
         _smallBoxView)
};

/// Names the parts of a sale's banner that change while it runs.
class SpecialSaleEventCoverPageCreative : public Component {
 public:
  Ref<SpecialEventTimerComponent> GetTimerComponent() const { return _timerComponent; }
  Ref<Label> GetDiscountText() const { return _discountText; }

 private:
  Ref<SpecialEventTimerComponent> _timerComponent;
  Ref<Label> _discountText;

  FIELDS(Component, _timerComponent, _discountText)
};

/// Makes a tile show an authored pack without a price, in place of an offer.
class DummyIapPackView : public Component {
 public:
  bool IsActive() const { return _isActive; }
  Text GetIapId() const;

  void Activate();
  void Deactivate() { SetIsActive(false); }

 private:
  void SetIsActive(bool isActive);

  Ref<SceneObject> _dummyImage;
  Ref<SceneObject> _priceBadge;
  Ref<Label> _titleText;
  Ref<WorldIapPack> _worldIapPack;

  Text _title;  // localized at the first use
  bool _isActive = false;

  FIELDS(Component, _dummyImage, _priceBadge, _titleText, _worldIapPack)
};

}  // namespace Corvane::World
