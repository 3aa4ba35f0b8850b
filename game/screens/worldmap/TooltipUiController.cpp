#include "game/screens/worldmap/TooltipUiController.h"

#include "engine/core/Format.h"
#include "engine/device/Window.h"
#include "engine/math/Math.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/analytics/events/ShopEvents.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/screens/shop/sale/SpecialSaleEventBannerView.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

bool TooltipUiController::TryShow(Type tooltipType, const Shared<AssetLoader>& assetLoader, const Data& data) {
  if (!ManagerSystem::Instance()->GetTooltipManager()->CanShowTooltip(tooltipType)) return false;

  Fill(tooltipType, assetLoader, data);
  ScaleToScreen();
  _tooltipShowAndHideStates->SetActiveState(true, /*animate=*/true);
  _type = tooltipType;
  ShopBannerShow::Create(GetTimeSinceFirstStartAppMs(), ToString(_type), _offer).Post();
  return true;
}

void TooltipUiController::Hide() {
  _tooltipShowAndHideStates->SetActiveState(false, /*animate=*/true);
  _type = Type::None;
  _offer = "";
}

void TooltipUiController::Fill(Type tooltipType, const Shared<AssetLoader>& assetLoader, const Data& data) {
  switch (tooltipType) {
    case Type::DailyGift:
    case Type::Subscription:
      _offer = ToString(tooltipType);
      return SetActiveBanner(tooltipType == Type::DailyGift ? _dailyGiftsBanner : _subscriptionBanner);
    case Type::IapPack:
      SetActiveContainer(nullptr);
      if (const auto* offer = std::get_if<Shared<IapOfferData>>(&data)) ShowPack(*offer, assetLoader);
      return;
    case Type::SpecialSaleEvent:
      if (const auto* sale = std::get_if<Ref<IapShopSpecialSaleListingCategory>>(&data)) {
        _offer = (*sale)->GetId();
        _specialSaleView->Initialize(*sale, assetLoader);
      }
      return SetActiveBanner(_specialSaleEventBanner);
    case Type::None:
      break;
  }
  throw NotImplementedError(Format("{0}: {1} not implemented!", "tooltipType", ToString(tooltipType)));
}

void TooltipUiController::ShowPack(const Shared<IapOfferData>& offer, const Shared<AssetLoader>& assetLoader) {
  const bool isBig = offer->_worldIapPack->_iapOfferLocalData->GetTileType() == TileType::Big;
  SetActiveContainer(isBig ? _bigIapContainer : _smallIapContainer);
  (isBig ? _bigIapPackView : _smallIapPackView)->InitializeStaticView(nullptr, offer, {}, assetLoader);
  _offer = offer->_worldIapPack->Id;
}

void TooltipUiController::SetActiveBanner(Ref<SceneObject> banner) {
  SetActiveContainer(_genericContainer);
  for (Ref<SceneObject> each : {_dailyGiftsBanner, _subscriptionBanner, _specialSaleEventBanner})
    each->SetActive(each == banner);
}

void TooltipUiController::SetActiveContainer(Ref<SceneObject> container) {
  for (Ref<SceneObject> each : {_genericContainer, _bigIapContainer, _smallIapContainer})
    each->SetActive(each == container);
}

void TooltipUiController::ScaleToScreen() {
  const Vector2 screen = Window::GetSize();
  const Vector3 scale(Lerp(_minScale, _maxScale, InverseLerp(_maxAspectRatio, _minAspectRatio, screen.x / screen.y)));
  _contentContainer->SetLocalScale(scale);
  _pointer->SetLocalScale(scale);
}

REGISTER(TooltipUiController)

}  // namespace Corvane::World
