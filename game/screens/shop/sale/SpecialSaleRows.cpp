/*
 * Fills two kinds of cell for special sales: a top-row cell with a single offer, and the heading
 * of a sale in the single list. The first gets its category with the row data, while the second
 * holds only an event id and asks the manager for the active sale. Both hand the countdown to the
 * timer component through ShowFor.
 */
#include "game/screens/shop/sale/SpecialSaleRows.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/screens/shop/sale/SpecialEventTimerComponent.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

using AssetLoaderExtensions::LoadSafe;

void IapShopTopRowSpecialSaleEventRow::SetData(Shared<IapShopScrollerRowData> data) {
  const auto row = data.As<IapShopTopRowSpecialSaleEventRowData>();
  const Ref<IapShopListingCategory> category = row->ShopListingCategory;
  StretchBackground(_backgroundColorImage, row->IsFirstRow, row->IsLastRow);
  // Without a category the colour and pattern from an earlier filling stay.
  if (category) ShowCategoryBackground(category, _backgroundColorImage, _backgroundTileImage);
  if (_specialEventTimerComponent)
    _specialEventTimerComponent->ShowFor(category.As<IapShopSpecialSaleListingCategory>());
  if (_customDescriptionText) RichTextExtensions::SetLocalizedText(_customDescriptionText, GetDescription(*row));
  // The tile belongs to the cell itself and is refilled in place, so nothing is taken from the
  // pool here.
  FillTile(_iapPackView, row->IapOfferData);
}

// The category's own text comes first, then the offer's first description, and empty text if there
// is neither. With no key and the descriptions "A" and "B", the result is "A".
Text IapShopTopRowSpecialSaleEventRow::GetDescription(const IapShopTopRowSpecialSaleEventRowData& row) {
  const Text key =
      row.ShopListingCategory ? row.ShopListingCategory->GetCustomTopRowDescriptionLocalizationKey() : Text();
  if (!key.IsNullOrEmpty()) return Localizer::GetText(key);

  const List<Text> descriptions = row.IapOfferData->_detailedOfferDescriptions;
  return descriptions.IsNullOrEmpty() ? "" : descriptions.First();
}

void IapShopScrollerSpecialSaleEventRow::SetData(Shared<IapShopScrollerRowData> data) {
  _backgroundImage->SetColor(data->GetTopEdgeColor());

  Ref<IapShopSpecialSaleListingCategory> sale;
  const Text eventId = data.As<IapShopScrollerSpecialSaleEventRowData>()->SpecialSaleEventId;
  // The background is already coloured by now, but title, icon and timer are left untouched when
  // the sale is no longer active.
  if (!ManagerSystem::Instance()->GetSpecialSaleEventManager()->TryGetActiveEventById(eventId, sale)) return;

  _titleText->SetMaterial(LoadSafe<Material>(_setting.AssetLoader, sale->GetTitleTextMaterial()));
  _titleText->SetColor(sale->GetTitleTextColor());
  RichTextExtensions::SetLocalizedText(_titleText, sale->GetIapShopListingTypeTitleText());
  _specialEventTimerComponent->ShowFor(sale);

  _titleIconHolder->SetActive(!sale->GetHideShopTitleIcon());
  // A hidden icon needs neither its sprite loaded nor its place set.
  if (sale->GetHideShopTitleIcon()) return;

  const Ref<RectTransform> icon = _titleIcon->GetRectTransform();
  _titleIcon->SetSprite(LoadSafe<Sprite>(_setting.AssetLoader, sale->GetTitleTextIcon()));
  // Only the height comes from the sale; the authored horizontal place is kept.
  icon->SetAnchoredPosition({icon->GetAnchoredPosition().x, sale->GetTitleIconYOffset()});
}

REGISTER(IapShopTopRowSpecialSaleEventRow)
REGISTER(IapShopScrollerSpecialSaleEventRow)

}  // namespace Corvane::World
