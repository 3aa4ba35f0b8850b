/*
 * Swaps the packs of a sale at run time, and turns its authored keys and insets into what the
 * banner and the cover page need.
 */
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"

#include "game/data/remote/IapListing.h"
#include "game/platform/localization/Localizer.h"

namespace Corvane::World {

bool IapShopSpecialSaleListingCategory::TrySetIapListingEntries(List<Shared<IapListingEntry>> entries) {
  // Checked before the move, so a refused list leaves the authored entries as they are.
  if (_useStaticIapList) return false;
  // Replaces the whole list, so an empty one empties the sale.
  _iapListingEntries = std::move(entries);
  return true;
}

std::string IapShopSpecialSaleListingCategory::GetBannerText() const {
  return Localizer::GetText(_bannerTextLocalizationKey);
}

std::string IapShopSpecialSaleListingCategory::GetCoverPageTitle() const {
  return Localizer::GetText(_coverPageTitleLocalizationKey);
}

Vector4 IapShopSpecialSaleListingCategory::GetBannerSpriteOffsetValues() const {
  const BannerSpriteOffsets& offsets = _bannerSpriteOffsets;
  // The order doesn't go round the picture: left and right come first.
  return {offsets._left, offsets._right, offsets._top, offsets._bottom};
}

REGISTER(IapShopSpecialSaleListingCategory::BannerSpriteOffsets)
REGISTER(IapShopSpecialSaleListingCategory)

}  // namespace Corvane::World
