/*
 * Registers the creator's resource asset and includes the headers behind its references, which the
 * asset's own header only declares by name. Code that gets a template from the asset and calls
 * something on it has to include that template's header itself, because the asset's header doesn't
 * bring it along.
 */
#include "game/screens/creator/CharacterCustomizationUiResources.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/creator/colors/ColorVariationsListView.h"
#include "game/screens/creator/list/CharacterCustomizationCells.h"
#include "game/screens/creator/list/OptionButton.h"
#include "game/screens/creator/list/OptionThumbnailPart.h"
#include "game/screens/creator/store/CharacterCustomizationIapBlockElement.h"
#include "game/screens/creator/store/CharacterCustomizationIapTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"

namespace Corvane::World {

REGISTER(CharacterCustomizationUiResources)

}  // namespace Corvane::World
