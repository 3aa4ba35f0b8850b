/*
 * Registers the types that describe which pairs of props make which result.
 */
#include "game/data/props/CombinerRecipeList.h"

#include "engine/scene/SceneObject.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

REGISTER(CombinationPair)
REGISTER(CombinerRecipe)
REGISTER(CombinerRecipeList)

}  // namespace Corvane::World
