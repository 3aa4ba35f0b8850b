#include "game/screens/shop/tiles/IapPackUiResources.h"

#include "engine/graphics/Sprite.h"

namespace Corvane::World {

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

REGISTER(IapPackUiResources)

}  // namespace Corvane::World
