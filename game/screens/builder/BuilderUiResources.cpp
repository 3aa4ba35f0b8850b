/*
 * Registers the asset class that holds the panel's templates, and includes headers for types that
 * its own header only declares by name.
 */
#include "game/screens/builder/BuilderUiResources.h"

#include "engine/graphics/Sprite.h"
#include "game/data/builder/BuilderCategory.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/builder/BuilderIapTab.h"
#include "game/screens/builder/BuilderOptionElement.h"
#include "game/screens/builder/BuilderOptionsRow.h"
#include "game/screens/builder/BuilderReferenceOptionRowLayoutSet.h"
#include "game/screens/builder/BuilderSubcategoryButton.h"
#include "game/screens/builder/BuilderTab.h"

namespace Corvane::World {

REGISTER(BuilderUiResources)

}  // namespace Corvane::World
