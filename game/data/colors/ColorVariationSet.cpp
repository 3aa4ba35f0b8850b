#include "game/data/colors/ColorVariationSet.h"

#include "engine/graphics/Texture.h"

namespace Corvane::World {

REGISTER(ColorVariation)
REGISTER(ColorVariationSet)
REGISTER(ColorVariationSetCatalog)

}  // namespace Corvane::World
