#pragma once

#include "engine/scene/Component.h"
#include "game/managers/purchases/IapRotationManager.h"

namespace Engine {
class Camera;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class AnimatedBistateUiElement;
class IapShopCategoryScroller;
class IapShopCategoryTab;
class IapShopUiResources;

/// What the shop screen shows.
class IapShopPanel : public Component {
 public:
  Ref<IapShopCategoryScroller> GetIapShopCategoryScroller() const { return _iapShopCategoryScroller; }

  /// At every reload.
  void Initialize(Ref<IapShopUiResources> uiResources, const List<ListingCategoryOffers>& mainIapOffers,
                  const List<ListingCategoryOffers>& featuredIapOffers, Shared<AssetLoader> assetLoader);
  void SetSubscriptionBannerActive(bool active);

  // These look among the rows of the main list. While all that they look for lies in the rows' own lists, nothing
  // moves.
  void JumpToCategoryTab(const Shared<IapShopCategoryTab>& tab, bool animate);
  bool TryJumpToSubscriptionRow();
  bool TryJumpToDailyGiftsRow();
  bool TryJumpToPacksSection();

 private:
  template <class RowData>
  bool TryJumpTo(float cellOffset);

  Ref<IapShopCategoryScroller> _iapShopCategoryScroller;
  Ref<Camera> _uiCamera;
  Ref<Transform> _iapViewPrefabPoolParent;
  Ref<AnimatedBistateUiElement> _subscriptionBannerUiElement;

  FIELDS(Component, _iapShopCategoryScroller, _uiCamera, _iapViewPrefabPoolParent, _subscriptionBannerUiElement)
};

}  // namespace Corvane::World
