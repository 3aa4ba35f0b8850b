/*
 * Dresses the banner in one pass from the sale's data: background and pattern first, then the
 * picture, the main text and the arrow. Nothing is read again afterwards, so a change in the sale
 * shows only after another Initialize. The sale is used without a check and must not be null.
 */
#include "game/screens/shop/sale/SpecialSaleEventBannerView.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/platform/localization/RichTextLocalizer.h"

namespace Corvane::World {

using AssetLoaderExtensions::LoadSafe;

void SpecialSaleEventBannerView::Initialize(Ref<IapShopSpecialSaleListingCategory> sale,
                                            const Shared<AssetLoader>& assetLoader) {
  _backgroundImage->SetColor(sale->GetBackgroundColor());
  _backgroundPatternImage->SetColor(sale->GetTileColor());
  _backgroundPatternImage->SetSprite(LoadSafe<Sprite>(assetLoader, sale->GetBackgroundTile()));
  _backgroundPatternImage->SetMode(ImageMode::Tiled);
  _backgroundPatternImage->SetPointSize(1 / 1.5f);

  const Vector4 insets = sale->GetBannerSpriteOffsetValues();  // left, right, top, bottom
  _bannerImage->SetSprite(LoadSafe<Sprite>(assetLoader, sale->GetBannerSprite()));
  // The first pair takes left and bottom, the second right and top with their signs turned. Insets
  // of 10, 20, 30, 40 thus become {10, 40} and {-20, -30}.
  _bannerImage->GetRectTransform()->SetOffsets({insets.x, insets.w}, {-insets.y, -insets.z});

  _mainText->SetMaterial(LoadSafe<Material>(assetLoader, sale->GetTitleTextMaterial()));
  _mainText->SetColor(sale->GetBannerTextColor());
  RichTextExtensions::SetLocalizedText(_mainText, sale->GetBannerText());

  _arrowText->SetMaterial(LoadSafe<Material>(assetLoader, sale->GetBannerArrowTextMaterial()));
  _arrowText->SetColor(sale->GetBannerArrowTextColor());
  _arrowImage->SetSprite(LoadSafe<Sprite>(assetLoader, sale->GetArrowSprite()));
}

REGISTER(SpecialSaleEventBannerView)

}  // namespace Corvane::World
