/*
 * Fills the rows that contain a list of their own and carries the scroll position over in the row
 * data, since the cell itself may go on to show another row. SetData prepares the inner list, lets
 * the subclass fill it and then restores the position; Disabled saves it.
 */
#include "game/screens/shop/rows/IapShopNestedRows.h"

#include "engine/ui/Label.h"
#include "game/data/shop/IapShopListingCategory.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/screens/shop/rows/NestedGridScrollerHelper.h"

namespace Corvane::World {

void IapShopNestedRow::SetData(Shared<IapShopScrollerRowData> data) {
  _data = data.As<IapShopNestedRowData>();
  const Ref<IapShopNestedScroller> list = GetNestedScroller();
  if (!list->IsInitialized()) list->Initialize(_setting);
  _nestedGridScrollerHelper->SetParentScroller(_setting.ParentScroller);

  Fill(data);
  // Has to follow Fill, because the position belongs to the content that Fill has just put in.
  list->GetScroller()->SetScrollPosition(_data->ScrollPosition);
}

void IapShopNestedRow::Disabled() {
  // A cell that is disabled before its first SetData has no row to save to.
  if (_data) _data->ScrollPosition = GetNestedScroller()->GetScroller()->GetScrollPosition();
}

void IapShopTopRow::Fill(const Shared<IapShopScrollerRowData>& data) {
  _iapShopTopRowScroller->UpdatePacks(data.As<IapShopTopRowData>()->PacksByListingCategory);
}

void IapShopCategoryRow::Fill(const Shared<IapShopScrollerRowData>& data) {
  const auto row = data.As<IapShopCategoryRowData>();
  _iapShopCategoryRowScroller->UpdatePacks(row->ShopListingCategory, row->IapOfferDataList);
  RichTextExtensions::SetLocalizedText(_listingCategoryTitle,
                                       row->ShopListingCategory->GetIapShopListingTypeTitleText());
}

REGISTER(IapShopNestedRow)
REGISTER(IapShopTopRow)
REGISTER(IapShopCategoryRow)

}  // namespace Corvane::World
