/*
 * Reaches the index of catalogs through the application's configuration, and registers the index
 * with its three nested records. The includes bring in classes that the header only declares.
 */
#include "game/data/catalog/CatalogIndex.h"

#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/builder/BuilderCategory.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/characters/TalkbackMouthShapesCatalog.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/props/VfxCatalog.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/data/unlocks/AdGatedFeatureCatalog.h"

namespace Corvane::World {

// Keeps no copy: each call asks ApplicationConfig again. The configuration is used unchecked, so
// it must exist before a catalog is fetched this way.
Ref<CatalogIndex> CatalogIndex::Instance() { return ApplicationConfig::Instance()->GetCatalogIndex(); }

// The nested records come before the index, which holds them by value.
REGISTER(CatalogIndex::CharacterCustomizationCatalogIndex)
REGISTER(CatalogIndex::BuilderCatalogIndex)
REGISTER(CatalogIndex::VfxCatalogIndex)
REGISTER(CatalogIndex)

}  // namespace Corvane::World
