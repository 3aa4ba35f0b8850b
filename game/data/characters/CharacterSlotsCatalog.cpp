/*
 * Registers the entry for character slots and its catalog.
 */
#include "game/data/characters/CharacterSlotsCatalog.h"

namespace Corvane::World {

REGISTER(CharacterSlotsCatalogEntry)
REGISTER(CharacterSlotsCatalog)

}  // namespace Corvane::World
