/*
 * Registers the two base classes that catalog entries derive from.
 */
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

REGISTER(CatalogEntry)
REGISTER(ExtendedCatalogEntry)

}  // namespace Corvane::World
