/*
 * Registers the kinds of character and their catalog, after including the classes that the header
 * only declares.
 */
#include "game/data/characters/CharacterCatalog.h"

#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"

namespace Corvane::World {

REGISTER(CharacterCatalogEntry)
REGISTER(CharacterCatalog)

}  // namespace Corvane::World
