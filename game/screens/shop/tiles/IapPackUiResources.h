#pragma once

#include "engine/assets/Asset.h"
#include "game/data/shop/IapOfferLocalData.h"

namespace Engine {
class Sprite;
}  // namespace Engine

namespace Corvane::World {

/// The icons of what a pack holds, and of the kinds of packs.
class IapPackUiResources : public Asset {
 public:
  // None for a value outside the enumeration.
  Ref<Sprite> GetContentInfoIcon(OfferContentType type) const;
  Ref<Sprite> GetCategoryIconSprite(MainStoreOfferCategory category) const;

 private:
  Ref<Sprite> _narrativeContentTypeIcon;
  Ref<Sprite> _builderContentTypeIcon;
  Ref<Sprite> _outfitContentTypeIcon;
  Ref<Sprite> _furnitureContentTypeIcon;
  Ref<Sprite> _characterContentTypeIcon;
  Ref<Sprite> _narrativeCategoryIcon;
  Ref<Sprite> _builderCategoryIcon;
  Ref<Sprite> _characterCreatorCategoryIcon;
  Ref<Sprite> _bundlesCategoryIcon;

  FIELDS(Asset, _narrativeContentTypeIcon, _builderContentTypeIcon, _outfitContentTypeIcon, _furnitureContentTypeIcon,
         _characterContentTypeIcon, _narrativeCategoryIcon, _builderCategoryIcon, _characterCreatorCategoryIcon,
         _bundlesCategoryIcon)
};

}  // namespace Corvane::World
