/*
 * Looks up a row's title, and finds a row of a rotation group by its id.
 */
#include "game/data/shop/IapShopListingCategory.h"

#include "game/platform/localization/Localizer.h"

namespace Corvane::World {

std::string IapShopListingCategory::GetIapShopListingTypeTitleText() const {
  // Looked up on each call, so a change of language shows at the next one.
  return Localizer::GetText(_iapShopListingTypeLocalizationKey);
}

bool IapShopRotationListingCategoryGroup::TryGetIapShopListingCategoryById(
    const Text& id, Ref<IapShopListingCategory>& category) const {
  for (const Ref<IapShopListingCategory>& candidate : _shopListingCategories) {
    if (candidate->GetId() != id) continue;
    category = candidate;
    return true;
  }
  // Cleared on a miss, so a row that the caller held before doesn't stay in place.
  category = nullptr;
  return false;
}

REGISTER(IapShopListingCategory)
REGISTER(IapShopRotationListingCategoryGroup)

}  // namespace Corvane::World
