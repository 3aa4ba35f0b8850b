/*
 * Registers the option types of this header together with the slot conversion strategy. It has no
 * other logic; the option behaviour sits inline in the header.
 */
#include "game/data/customization/CharacterOption.h"

#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOptionVFXConfig.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/props/PropMetadataTag.h"

namespace Corvane::World {

REGISTER(CharacterCustomizationSlotOptionConversionStrategy)
REGISTER(CharacterOption)
REGISTER(CharacterPropOption)
REGISTER(CharacterOptionCatalog)

}  // namespace Corvane::World
