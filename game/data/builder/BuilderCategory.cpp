/*
 * Registers the theme, the tab, the section and the catalogs of both.
 */
#include "game/data/builder/BuilderCategory.h"

namespace Corvane::World {

REGISTER(BuilderTabUiTheme)
REGISTER(BuilderCategory)
REGISTER(BuilderSubcategory)
REGISTER(BuilderCategoryCatalog)
REGISTER(BuilderSubcategoryCatalog)

}  // namespace Corvane::World
