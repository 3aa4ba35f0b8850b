/*
 * Registers the types that describe a thumbnail and its parts.
 */
#include "game/data/props/ThumbnailData.h"

#include "game/data/characters/CharacterSkinPart.h"

namespace Corvane::World {

REGISTER(ThumbnailPart)
REGISTER(ThumbnailData)

}  // namespace Corvane::World
