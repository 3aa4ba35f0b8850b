#pragma once

// The parts that a tile's template may carry.

#include "game/data/shop/IapOfferLocalData.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

/// A part of a tile, which fills itself from the offer.
class IapPackViewComponent : public Component {
 public:
  using Status = IapPackView::IapOfferViewStatus;

  virtual void Initialize(Ref<IapPackUiResources> packUiResources, const Shared<IapOfferData>& iapOfferData,
                          Status viewStatus, const Shared<AssetLoader>& assetLoader) = 0;

  FIELDS(Component)
};

class IapPackTitle : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  Ref<Label> _titleText;

  FIELDS(IapPackViewComponent, _titleText)
};

/// The first description.
class IapPackDescriptionView : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  Ref<Label> _descriptionText;

  FIELDS(IapPackViewComponent, _descriptionText)
};

/// The descriptions after the first, one a line. Without any it keeps its text.
class IapPackDetailedDescriptionView : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  Ref<Label> _detailedDescriptionText;

  FIELDS(IapPackViewComponent, _detailedDescriptionText)
};

/// The price, with the original one beside a discount. They follow an offer's own timer, once a second.
class IapPackPriceView : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 protected:
  void Update() override;
  void ShowOffer(const Shared<IapOfferData>& offer);
  virtual void WriteTexts(const Shared<IapOfferData>& offer);

 private:
  Ref<SceneObject> _originalPriceContainer;  // may be missing, and its text with it
  Ref<Label> _originalPriceText;
  Ref<Label> _priceText;

  Shared<IapOfferData> _iapPackData;
  float _updateTimer = 0;  // unscaled seconds

  FIELDS(IapPackViewComponent, _originalPriceContainer, _originalPriceText, _priceText)
};

/// The price with the discount's countdown, and a sign in place of a price that isn't known.
class IapPackPriceAndCountdownView : public IapPackPriceView {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 protected:
  void WriteTexts(const Shared<IapOfferData>& offer) override;

 private:
  Ref<SceneObject> _countdownContainer;  // may be missing, and its text with it
  Ref<Label> _countdownText;
  Ref<SceneObject> _noInternetView;
  Ref<SceneObject> _priceView;

  FIELDS(IapPackPriceView, _countdownContainer, _countdownText, _noInternetView, _priceView)
};

/// Hidden where only the club sells the pack.
class IapPackBuyButton : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  Ref<SceneObject> _defaultView;

  FIELDS(IapPackViewComponent, _defaultView)
};

/// Shown where only the club sells the pack.
class IapPackPremiumClub : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

  FIELDS(IapPackViewComponent)
};

/// How many things of one kind there are.
class IapPackSummaryItem : public Component {
 public:
  void Initialize(Ref<Sprite> icon, int count);

 private:
  Ref<Image> _iconImage;
  Ref<Label> _countText;

  FIELDS(Component, _iconImage, _countText)
};

/// What is in the pack, as far as it has room.
class IapPackSummary : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  List<Ref<IapPackSummaryItem>> _summaryItemViews;
  List<OfferContentType> _hiddenContentTypes;

  FIELDS(IapPackViewComponent, _summaryItemViews, _hiddenContentTypes)
};

/// The picture of an authored pack, whatever the tile's offer is.
class IapPackBundledView : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  Ref<IapOfferLocalData> _bundledIapLocalData;
  IapCreativeSpriteType _iapCreativeSpriteType = IapCreativeSpriteType::Big;
  Ref<Image> _creativeImage;

  FIELDS(IapPackViewComponent, _bundledIapLocalData, _iapCreativeSpriteType, _creativeImage)
};

/// Says how many packs a bundle holds.
class BundleBadge : public IapPackViewComponent {
 public:
  static constexpr const char* BundlePacksL10NKey = "iap.badge.deal";

  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  Ref<Label> _text;

  FIELDS(IapPackViewComponent, _text)
};

/// The discount of a running sale, in that sale's look; or else that the pack is new.
class IapPackBadge : public IapPackViewComponent {
 public:
  void Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status, const Shared<AssetLoader>&) override;

 private:
  Ref<SceneObject> _discountBadge;
  Ref<Image> _discountBadgeImage;
  Ref<Label> _discountBadgeText;
  Ref<SceneObject> _newBadge;

  FIELDS(IapPackViewComponent, _discountBadge, _discountBadgeImage, _discountBadgeText, _newBadge)
};

}  // namespace Corvane::World
