/*
 * Registers the catalog entry types for props in general and for pets; it has no other logic.
 */
#include "game/data/props/PropCatalogEntry.h"

#include "game/data/actions/CharacterPlacementAction.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/shop/WorldIapPack.h"

namespace Corvane::World {

REGISTER(PropCatalogEntry)
REGISTER(PetPropCatalogEntry)

}  // namespace Corvane::World
