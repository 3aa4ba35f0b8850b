/*
 * Registers the painting options, their catalogs and the two sections that offer them; the
 * template behind those sections isn't registered itself.
 */
#include "game/data/builder/BuilderPaintingOption.h"

namespace Corvane::World {

REGISTER(BuilderPaintingOption)
REGISTER(BuilderColorOption)
REGISTER(BuilderPatternOption)
REGISTER(BuilderColorOptionCatalog)
REGISTER(BuilderPatternOptionCatalog)
REGISTER(BuilderColorSubcategory)
REGISTER(BuilderPatternSubcategory)

}  // namespace Corvane::World
