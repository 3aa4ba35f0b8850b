/*
 * Registers the asset class that holds what painting in builder mode needs.
 */
#include "game/data/builder/BuilderResources.h"

#include "engine/graphics/Material.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

REGISTER(BuilderResources)

}  // namespace Corvane::World
