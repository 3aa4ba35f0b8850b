/*
 * Passes offers and jump requests from the shop screen to the scrolling list, which holds the
 * rows. Initialize has to come before the jumps, as it sets up the list and fills it.
 */
#include "game/screens/shop/IapShopPanel.h"

#include "engine/graphics/Camera.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/screens/shop/IapShopCategoryTabButton.h"
#include "game/screens/shop/lists/IapShopCategoryScroller.h"

namespace Corvane::World {

void IapShopPanel::Initialize(Ref<IapShopUiResources> uiResources, const List<ListingCategoryOffers>& mainIapOffers,
                              const List<ListingCategoryOffers>& featuredIapOffers, Shared<AssetLoader> assetLoader) {
  // Initialize runs at every reload, but the list is set up only the first time; later calls just
  // replace its packs.
  if (!_iapShopCategoryScroller->IsInitialized()) {
    _iapShopCategoryScroller->Initialize(uiResources, _iapViewPrefabPoolParent, _uiCamera, assetLoader);
  }
  _iapShopCategoryScroller->UpdatePacks(mainIapOffers, featuredIapOffers);
  SetSubscriptionBannerActive(false);
}

void IapShopPanel::SetSubscriptionBannerActive(bool active) {
  _subscriptionBannerUiElement->SetActiveState(active, true);
}

void IapShopPanel::JumpToCategoryTab(const Shared<IapShopCategoryTab>& tab, bool animate) {
  _iapShopCategoryScroller->TryJumpToCategory(tab->GetDefinition(), animate);
}

// The type of row alone selects the target. The row found is dropped, and the caller learns only
// whether the jump succeeded.
template <class RowData>
bool IapShopPanel::TryJumpTo(float cellOffset) {
  Shared<RowData> row;
  return _iapShopCategoryScroller->TryJumpToRowOfType<RowData>(nullptr, row, true, cellOffset);
}

bool IapShopPanel::TryJumpToSubscriptionRow() { return TryJumpTo<IapShopTopRowSubscriptionRowData>(0); }

// The only jump with an offset: -0.2 of a cell, where the others use 0.
bool IapShopPanel::TryJumpToDailyGiftsRow() { return TryJumpTo<IapShopScrollerDailyGiftsRowData>(-0.2f); }

bool IapShopPanel::TryJumpToPacksSection() { return TryJumpTo<IapShopScrollerPackRowData>(0); }

REGISTER(IapShopPanel)

}  // namespace Corvane::World
