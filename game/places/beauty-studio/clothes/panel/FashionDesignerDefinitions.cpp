/*
 * Registers the classes that describe the designer's tabs, their items and the catalogue of those
 * items.
 */
#include "game/places/beauty-studio/clothes/panel/FashionDesignerDefinitions.h"

#include "game/Gameplay/painting/TextureDrawTool.h"

namespace Corvane::World {

REGISTER(FashionDesignerCategoryItemDefinition)
REGISTER(FashionDesignerCategoryItemDefinitionCatalog)
REGISTER(FashionDesignerCategoryDefinition)

}  // namespace Corvane::World
