/*
 * Registers the types that catalog effects, their groups and their forms.
 */
#include "game/data/props/VfxCatalog.h"

namespace Corvane::World {

REGISTER(VfxGroupIdentifier)
REGISTER(VfxPrefabDefinition)
REGISTER(VfxCatalogEntry)
REGISTER(VfxCatalog)

}  // namespace Corvane::World
