/*
 * Registers the plain tab of the shop and the tab of a sale.
 */
#include "game/data/shop/IapShopCategory.h"

namespace Corvane::World {

REGISTER(IapShopCategory)
REGISTER(IapShopSpecialSaleCategory)

}  // namespace Corvane::World
