#pragma once

// The cells of the strips in a pack's detailed view, and their small parts.

#include "engine/ui/lists/CellView.h"
#include "game/screens/shop/details/IapPackDetailedViewData.h"

namespace Engine {
class Image;
class Label;
class LayoutElement;
}  // namespace Engine

namespace Corvane::World {

class IapPackView;

/// An icon with the number of such things in a pack.
class IapDetailedContentCount : public Component {
 public:
  void SetData(OfferContentType contentType, int count);

 private:
  Ref<IapPackUiResources> _iapPackUiResources;
  Ref<Image> _iconImage;
  Ref<Label> _countText;

  FIELDS(Component, _iapPackUiResources, _iconImage, _countText)
};

/// Picture and title of a pack in a bundle.
class IapCreativeTitleTile : public Component {
 public:
  void Initialize(Ref<Sprite> picture, const Text& title);

 private:
  Ref<Image> _image;
  Ref<Label> _iapPackTitle;

  FIELDS(Component, _image, _iapPackTitle)
};

/// Some of those, one above another.
class BundleInfoViewColumn : public Component {
 public:
  ReadOnlyList<Ref<IapCreativeTitleTile>> GetIapTitleTiles() const { return _iapTitleTiles; }

 private:
  List<Ref<IapCreativeTitleTile>> _iapTitleTiles;

  FIELDS(Component, _iapTitleTiles)
};

/// Every binding fills a view anew. Data of another class than its own gives it no more than its height.
class IapPackDetailedViewBase : public CellView {
 public:
  using Data = Shared<IapPackDetailedViewBaseData>;

  virtual void SetData(const Data& data);
  /// Those that can be opened and bought.
  virtual List<Ref<IapPackView>> GetIapPackViews() const { return {}; }

 private:
  Ref<LayoutElement> _layoutElement;

  FIELDS(CellView, _layoutElement)
};

class IapPackDetailedViewInfoText : public IapPackDetailedViewBase {
 public:
  void SetData(const Data& data) override;

 private:
  Ref<IapPackView> _iapPackView;
  Ref<SceneObject> _familyShareTag;  // no store of this build shares purchases

  FIELDS(IapPackDetailedViewBase, _iapPackView, _familyShareTag)
};

class IapPackDetailedViewImage : public IapPackDetailedViewBase {
 public:
  void SetData(const Data& data) override;

 private:
  Ref<Image> _backgroundImage;
  Ref<Image> _image;

  FIELDS(IapPackDetailedViewBase, _backgroundImage, _image)
};

class IapPackDetailedViewCreativePrefabContainer : public IapPackDetailedViewBase {
 public:
  void SetData(const Data& data) override;

 private:
  List<Ref<IapDetailedContentCount>> _contentCounters;
  Ref<Image> _maskImage;  // the coloured card, with the next on it
  Ref<Image> _contentImage;
  Ref<Image> _fullImageThingy;  // a screenshot, in place of the card

  FIELDS(IapPackDetailedViewBase, _contentCounters, _maskImage, _contentImage, _fullImageThingy)
};

class IapPackDetailedViewLoadingCreative : public IapPackDetailedViewBase {
  FIELDS(IapPackDetailedViewBase)
};

class IapPackDetailedViewBundleInfo : public IapPackDetailedViewBase {
 public:
  void SetData(const Data& data) override;

 private:
  Ref<Transform> _columnsContainer;

  FIELDS(IapPackDetailedViewBase, _columnsContainer)
};

class IapPackDetailedViewContainingBundle : public IapPackDetailedViewBase {
 public:
  void SetData(const Data& data) override;
  List<Ref<IapPackView>> GetIapPackViews() const override { return {_bundleView}; }
  Ref<IapPackView> GetIapPackView() const { return _bundleView; }

 private:
  Ref<IapPackView> _bundleView;

  FIELDS(IapPackDetailedViewBase, _bundleView)
};

/// Makes its tiles at every binding.
class IapPackDetailedViewRelatedIaps : public IapPackDetailedViewBase {
 public:
  void SetData(const Data& data) override;
  List<Ref<IapPackView>> GetIapPackViews() const override { return _iapPackViews; }

 private:
  Ref<Transform> _iapsContainer;

  List<Ref<IapPackView>> _iapPackViews;

  FIELDS(IapPackDetailedViewBase, _iapsContainer)
};

}  // namespace Corvane::World
