/*
 * Maps the kinds of content and the categories of offers to icons held as fields of the asset.
 */
#include "game/screens/shop/tiles/IapPackUiResources.h"

#include "engine/graphics/Sprite.h"

namespace Corvane::World {

// IapPackSummary asks this for the items it shows. The switch has no default, so a compiler can
// warn about a kind without a case.
Ref<Sprite> IapPackUiResources::GetContentInfoIcon(OfferContentType type) const {
  switch (type) {
    case OfferContentType::Narrative:
      return _narrativeContentTypeIcon;
    case OfferContentType::Builder:
      return _builderContentTypeIcon;
    case OfferContentType::Outfit:
      return _outfitContentTypeIcon;
    case OfferContentType::Furniture:
      return _furnitureContentTypeIcon;
    case OfferContentType::Character:
      return _characterContentTypeIcon;
  }
  return nullptr;
}

// Narrative and Builder are kinds here too, but have icons of their own, apart from those for
// content.
Ref<Sprite> IapPackUiResources::GetCategoryIconSprite(MainStoreOfferCategory category) const {
  switch (category) {
    case MainStoreOfferCategory::CharacterCreator:
      return _characterCreatorCategoryIcon;
    case MainStoreOfferCategory::Narrative:
      return _narrativeCategoryIcon;
    case MainStoreOfferCategory::Builder:
      return _builderCategoryIcon;
    case MainStoreOfferCategory::Bundles:
      return _bundlesCategoryIcon;
  }
  return nullptr;
}

REGISTER(IapPackUiResources)

}  // namespace Corvane::World
