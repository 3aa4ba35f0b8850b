/*
 * Registers the metadata tag base and the thumbnail and fallback texture tags built on it.
 */
#include "game/data/props/PropMetadataTag.h"

#include "engine/graphics/Texture.h"

namespace Corvane::World {

REGISTER(PropMetadataTag)
REGISTER(ThumbnailDataTag)
REGISTER(PropThumbnailDataTag)
REGISTER(FishThumbnailDataTag)
REGISTER(FallbackTextureDataTag)

}  // namespace Corvane::World
