/*
 * Registers the entry for shared curves and its catalog, both defined in the header.
 */
#include "game/data/catalog/AnimationCurveCatalog.h"

namespace Corvane::World {

REGISTER(AnimationCurveCatalogEntry)
REGISTER(AnimationCurveCatalog)

}  // namespace Corvane::World
