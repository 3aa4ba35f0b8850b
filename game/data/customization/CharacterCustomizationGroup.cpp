/*
 * Registers the groups, their sets and their catalog, and includes the types that the group header
 * only declares.
 */
#include "game/data/customization/CharacterCustomizationGroup.h"

#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterOption.h"

namespace Corvane::World {

REGISTER(CharacterCustomizationGroup)
REGISTER(CharacterCustomizationPropGroup)
REGISTER(CharacterCustomizationGroupSet)
REGISTER(CharacterCustomizationGroupCatalog)

}  // namespace Corvane::World
