/*
 * Fills one top-row cell with a category's boxes, title and timer, and keeps title and timer
 * within the part of the list that can be seen. SetData returns the old tiles, takes new ones from
 * the pool, sets the title and settles the layout before anything is measured. PlaceTitleAndTimer
 * runs again in each LateUpdate, because the visible part shifts under the cell as the list
 * scrolls. It moves nothing until SetScrollerContainer has supplied a container.
 */
#include "game/screens/shop/rows/IapShopTopRowPacksRow.h"

#include <algorithm>

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/layout/Layout.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/screens/shop/sale/SpecialEventTimerComponent.h"
#include "game/screens/shop/tiles/IapPackViewPrefabPool.h"

namespace Corvane::World {

using AssetLoaderExtensions::LoadSafe;

void IapShopTopRowPacksRow::SetData(Shared<IapShopScrollerRowData> data) {
  const auto row = data.As<IapShopTopRowPacksRowData>();
  StretchBackground(_backgroundColorImage, row->IsFirstRow, row->IsLastRow);
  ShowCategoryBackground(row->ShopListingCategory, _backgroundColorImage, _backgroundTileImage);

  ReturnTiles();
  for (const Shared<IapOfferData>& offer : row->IapOfferDataList) {
    TakeTile(IapPackViewPrefabPool::GetBoxPrefabType(offer, IapUtils::IsVideoPlaybackEnabled()), offer, _container);
    // The tile just taken is treated as the container's last child. Moving each one to the front
    // reverses the line, so offers A, B, C stand as C, B, A.
    if (RunsFromRight()) _container->GetChild(_container->GetChildCount() - 1)->SetAsFirstSibling();
  }
  ShowTitle(row->ShopListingCategory);

  // The main list asks where the boxes are before this frame's layout.
  Layout::Settle(GetRectTransform());
  PlaceTitleAndTimer();
}

void IapShopTopRowPacksRow::ShowTitle(Ref<IapShopListingCategory> category) {
  RichTextExtensions::SetLocalizedText(_titleText, category->GetIapShopListingTypeTitleText());

  // Null for a category that is no special sale, and then both the timer and the icon are hidden.
  const auto sale = category.As<IapShopSpecialSaleListingCategory>();
  _specialEventTimerComponent->ShowFor(sale);
  const bool hasIcon = sale && !sale->GetHideShopTitleIcon();
  _titleIcon->GetOwner()->SetActive(hasIcon);
  if (hasIcon) _titleIcon->SetSprite(LoadSafe<Sprite>(_setting.AssetLoader, sale->GetTitleTextIcon()));
}

// Everything is measured in the cell's units, from its pivot.
void IapShopTopRowPacksRow::PlaceTitleAndTimer() {
  constexpr float Overhang = 80;  // into the divider
  if (!_scrollerContainer) return;

  const std::array<Vector3, 4> corners = _scrollerContainer->GetWorldCorners();
  const Vector3 viewMin = GetTransform()->InverseTransformPoint(corners[0]);
  const Vector3 viewMax = GetTransform()->InverseTransformPoint(corners[2]);
  const Vector2 cellMin = -GetRect().GetSize() * GetRectTransform()->GetPivot();
  const Vector2 cellMax = cellMin + GetRect().GetSize();
  // A cell wholly out of sight leaves title and timer where they were.
  if (cellMin.x > viewMax.x || cellMax.x < viewMin.x || cellMin.y > viewMax.y || cellMax.y < viewMin.y) return;

  const bool isTimerShown = _timerRectTransform->GetOwner()->IsActive();
  const float timerWidth = _timerRectTransform->GetSize().x;
  const float left = RunsFromRight() ? cellMin.x - Overhang : cellMin.x;
  const float right = RunsFromRight() ? cellMax.x : cellMax.x + Overhang;
  const float titleRight = isTimerShown ? right - timerWidth - _titleTimerSpacing : right;

  const float titleWidth = _titleRectTransform->GetSize().x;
  const float titlePivot = _titleRectTransform->GetPivot().x;
  const float least = left + titleWidth * titlePivot;
  const float most = titleRight - titleWidth * (1 - titlePivot);
  // The title follows the middle of the view, but stays inside the cell and leaves room for the
  // timer. Take a cell from -500 to 500 running from the left, a title of 300, a timer of 200, a
  // spacing of 20 and pivots of 0.5: right is 580, titleRight 360, and titleX lies between -350
  // and 210. A title too wide for its room is centred in it, since std::clamp must not get a lower
  // bound above the upper one.
  const float titleX = most < least ? (left + titleRight) / 2 : std::clamp((viewMin.x + viewMax.x) / 2, least, most);
  _titleRectTransform->SetAnchoredPosition({titleX, _titleRectTransform->GetAnchoredPosition().y});
  if (!isTimerShown) return;

  const float timerPivot = _timerRectTransform->GetPivot().x;
  const float besideTitle = titleX + titleWidth / 2 + _titleTimerSpacing + timerWidth * timerPivot;
  const float atRightEdge = std::min(right, viewMax.x) - timerWidth * (1 - timerPivot);
  // The timer keeps to the visible right edge until the title would be in its way, then stays
  // beside the title. In the same cell, a view ending at 300 with the title at -200 gives 200
  // against 70, so 200 wins.
  const float timerX = atRightEdge < besideTitle ? besideTitle : std::min(cellMax.x, atRightEdge);
  _timerRectTransform->SetAnchoredPosition({timerX, _timerRectTransform->GetAnchoredPosition().y});
}

REGISTER(IapShopTopRowPacksRow)

}  // namespace Corvane::World
