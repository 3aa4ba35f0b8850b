#include "game/data/config/WorldMapSeasonConfig.h"

#include "engine/graphics/Sprite.h"

namespace Corvane::World {

REGISTER(WorldMapSeasonConfig)

}  // namespace Corvane::World
