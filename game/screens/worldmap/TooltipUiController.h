#pragma once

#include <variant>

#include "engine/scene/Component.h"
#include "game/managers/progression/TooltipManager.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class AnimatedBistateUiElement;
class IapPackView;
class IapShopSpecialSaleListingCategory;
class SpecialSaleEventBannerView;
struct IapOfferData;

/// The banner on the world map that tells of one thing in the shop: the day's gift, the subscription, a pack or a sale.
class TooltipUiController : public Component {
 public:
  using Type = TooltipManager::Type;
  using Data = std::variant<std::monostate, Shared<IapOfferData>, Ref<IapShopSpecialSaleListingCategory>>;

  /// False when the player has seen enough of that type for this session. A pack and a sale need loader and data.
  bool TryShow(Type tooltipType, const Shared<AssetLoader>& assetLoader = nullptr, const Data& data = {});
  void Hide();

  Type GetCurrentlyShowingTooltipType() const { return _type; }
  /// The pack's or the sale's id, the name of any other type, or empty.
  const Text& GetCurrentlyShowingTooltipOffer() const { return _offer; }

 private:
  void Fill(Type tooltipType, const Shared<AssetLoader>& assetLoader, const Data& data);
  void ShowPack(const Shared<IapOfferData>& offer, const Shared<AssetLoader>& assetLoader);
  void SetActiveBanner(Ref<SceneObject> banner);
  void SetActiveContainer(Ref<SceneObject> container);
  void ScaleToScreen();

  Ref<AnimatedBistateUiElement> _tooltipShowAndHideStates;
  Ref<Transform> _contentContainer;
  Ref<Transform> _pointer;
  Ref<SceneObject> _genericContainer;  // holds the three banners
  Ref<SceneObject> _dailyGiftsBanner;
  Ref<SceneObject> _subscriptionBanner;
  Ref<SceneObject> _specialSaleEventBanner;
  Ref<SpecialSaleEventBannerView> _specialSaleView;
  Ref<SceneObject> _bigIapContainer;
  Ref<IapPackView> _bigIapPackView;
  Ref<SceneObject> _smallIapContainer;
  Ref<IapPackView> _smallIapPackView;
  // The squarer the screen, the larger the banner.
  float _minAspectRatio = 4 / 3.0f;
  float _maxAspectRatio = 20 / 9.0f;
  float _minScale = 1;
  float _maxScale = 1.8f;

  Type _type = Type::None;
  Text _offer = "";

  FIELDS(Component, _tooltipShowAndHideStates, _contentContainer, _pointer, _genericContainer, _dailyGiftsBanner,
         _subscriptionBanner, _specialSaleEventBanner, _specialSaleView, _bigIapContainer, _bigIapPackView,
         _smallIapContainer, _smallIapPackView, _minAspectRatio, _maxAspectRatio, _minScale, _maxScale)
};

}  // namespace Corvane::World
