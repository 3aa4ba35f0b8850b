/*
 * Registers the tabs and sections of the character creator and their catalogs, and includes the
 * types that the header only declares.
 */
#include "game/data/customization/CharacterCustomizationCategory.h"

#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"

namespace Corvane::World {

REGISTER(CharacterCustomizationCategory)
REGISTER(CharacterCustomizationSubcategory)
REGISTER(CharacterCustomizationCategoryCatalog)
REGISTER(CharacterCustomizationSubcategoryCatalog)

}  // namespace Corvane::World
