#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class IapShopSpecialSaleListingCategory;

/// The banner that tells of a sale on the world map.
class SpecialSaleEventBannerView : public Component {
 public:
  void Initialize(Ref<IapShopSpecialSaleListingCategory> sale, const Shared<AssetLoader>& assetLoader);

 private:
  Ref<Image> _backgroundImage;
  Ref<Image> _backgroundPatternImage;
  Ref<Image> _bannerImage;
  Ref<Label> _mainText;
  Ref<Label> _arrowText;  // its words are authored
  Ref<Image> _arrowImage;

  FIELDS(Component, _backgroundImage, _backgroundPatternImage, _bannerImage, _mainText, _arrowText, _arrowImage)
};

}  // namespace Corvane::World
