/*
 * Registers the configuration of the shop's rows, with the row classes fully defined.
 */
#include "game/data/shop/IapShopListingCategoryConfig.h"

#include "game/data/shop/IapShopListingCategory.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"

namespace Corvane::World {

REGISTER(IapShopListingCategoryConfig)

}  // namespace Corvane::World
