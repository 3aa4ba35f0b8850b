/*
 * Dresses a sale's cover page from the sale's own listing data and puts the featured offer into
 * whichever of two boxes fits it. Initialize drives the page in order: effect, background pattern,
 * character picture, banner, countdown, and last the offer's box. Colours, pictures and texts come
 * from the sale, while the offer and the two click actions go on to the box. The dummy tile at the
 * end works apart from this and swaps an authored pack's picture with the price badge.
 */
#include "game/screens/shop/cover/CoverPageViews.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/screens/shop/sale/SpecialEventTimerComponent.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "game/util/SceneObjectExtensions.h"

namespace Corvane::World {

// Every tile type but Big goes to the small box. The returned box is the one just made active, so
// the caller fills that one and the hidden one keeps its former contents.
Ref<IapPackView> ShowCoverPageBox(const Shared<IapOfferData>& offer, Ref<IapPackView> big, Ref<IapPackView> small) {
  const bool isBig = offer->_worldIapPack->_iapOfferLocalData->GetTileType() == TileType::Big;
  big->GetOwner()->SetActive(isBig);
  small->GetOwner()->SetActive(!isBig);
  return isBig ? big : small;
}

void SpecialSaleEventCoverPageView::Initialize(Ref<IapPackUiResources> uiResources, const Shared<IapOfferData>& offer,
                                               const StateAction& detailedViewAction, const StateAction& purchaseAction,
                                               Ref<IapShopSpecialSaleListingCategory> sale,
                                               const Shared<AssetLoader>& assetLoader) {
  using AssetLoaderExtensions::LoadSafe;
  ShowEffect(sale, assetLoader);
  _patternImage->SetSprite(LoadSafe<Sprite>(assetLoader, sale->GetBackgroundTile()));
  _patternImage->SetColor(sale->GetTileColor());
  _patternColorImage->SetColor(sale->GetBackgroundColor());
  _characterCreativeImage->SetSprite(LoadSafe<Sprite>(assetLoader, sale->GetCoverPageCharacterCreative()));
  _characterCreativeImage->SetEnabled(_characterCreativeImage->GetSprite() != nullptr);  // else a white rectangle

  ShowBanner(sale, assetLoader);
  _timerComponent->Init(sale->GetId());
  ShowCoverPageBox(offer, _bigBoxView, _smallBoxView)
      ->Initialize(uiResources, offer, detailedViewAction, purchaseAction, assetLoader, /*isContextualShop=*/false);
}

void SpecialSaleEventCoverPageView::ShowEffect(Ref<IapShopSpecialSaleListingCategory> sale,
                                               const Shared<AssetLoader>& assetLoader) {
  // Clearing comes first and without a condition, so a page that is initialized again does not
  // pile up effects, and a sale without one leaves the holder empty.
  SceneObjectExtensions::DestroyChildren(_vfxHolder);
  if (const auto effect = AssetLoaderExtensions::LoadSafe<SceneObject>(assetLoader, sale->GetVFXPrefabReference()))
    Instantiate(effect, _vfxHolder)->GetTransform()->SetLocalPosition({0, 0, 0});
}

void SpecialSaleEventCoverPageView::ShowBanner(Ref<IapShopSpecialSaleListingCategory> sale,
                                               const Shared<AssetLoader>& assetLoader) {
  _bannerBackgroundImage->SetColor(sale->GetCoverPageBannerColor());
  RichTextExtensions::SetLocalizedText(_bannerMainText, sale->GetCoverPageTitle());
  _bannerMainText->SetColor(sale->GetTitleTextColor());
  _bannerMainText->SetMaterial(AssetLoaderExtensions::LoadSafe<Material>(assetLoader, sale->GetTitleTextMaterial()));

  // Switched both ways on each call, so a page reused for another sale gets its discount badge
  // back after one that had none.
  _bannerDiscountBackgroundImage->GetOwner()->SetActive(sale->GetShowDiscountText());
  if (!sale->GetShowDiscountText()) return;
  const float percentage = ManagerSystem::Instance()->GetSpecialSaleEventManager()->GetMaxDiscountPercentage(sale);
  _bannerDiscountBackgroundImage->SetColor(sale->GetCoverPageBannerColor());
  RichTextExtensions::SetLocalizedText(_bannerDiscountText,
                                       Localizer::GetText(DiscountTextLocalizationKey, percentage));
}

Text DummyIapPackView::GetIapId() const { return _worldIapPack->Id; }

void DummyIapPackView::Activate() {
  // The title is kept after the first lookup; an empty result is looked up again at the next
  // Activate.
  if (_title.IsNullOrEmpty()) _title = Localizer::GetText(_worldIapPack->_iapOfferLocalData->_titleLocalizationKey);
  RichTextExtensions::SetLocalizedText(_titleText, _title);
  SetIsActive(true);
}

// Picture and price badge are opposites. Until the first call both stay as authored, while
// IsActive answers false.
void DummyIapPackView::SetIsActive(bool isActive) {
  _isActive = isActive;
  _dummyImage->SetActive(isActive);
  _priceBadge->SetActive(!isActive);
}

REGISTER(SpecialSaleEventCoverPageView)
REGISTER(SpecialSaleEventCoverPageCreative)
REGISTER(DummyIapPackView)

}  // namespace Corvane::World
