/*
 * Maps the shop's data to its look: a row to prefab, height and edge colours, an offer to its tile
 * and category. Rows are told apart by their exact class in two chains of tests. FindRowLook
 * yields prefab and height together, so the two getters built on it can't disagree about a row,
 * and GetEdgeColors yields the colours. A class that FindRowLook doesn't know makes those getters
 * throw, while a row unknown to GetEdgeColors just has no colours.
 */
#include "game/screens/shop/IapShopUiResources.h"

#include "engine/core/Format.h"
#include "engine/core/Names.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopListingCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/screens/shop/IapShopCategoryTabButton.h"
#include "game/screens/shop/rows/IapShopRowData.h"
#include "game/screens/shop/rows/IapShopScrollerRowBase.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

namespace {

// Matches the dynamic type exactly, which needs a polymorphic base; a class derived from T doesn't
// match. The order of the tests in FindRowLook and GetEdgeColors therefore doesn't affect the
// result, but a new subclass of a known row needs a test of its own.
template <class T>
const T* AsShopRow(const IapShopScrollerRowData& row) {
  return typeid(row) == typeid(T) ? static_cast<const T*>(&row) : nullptr;
}

}  // namespace

Ref<IapShopScrollerRowBase> IapShopUiResources::GetIapShopScrollerRowPrefab(const RowData& rowData) const {
  if (const std::optional<RowLook> look = FindRowLook(*rowData)) return look->Prefab;
  throw OutOfRangeError("scrollerPackData is out of range.");
}

float IapShopUiResources::GetDefaultRowHeight(const RowData& rowData) const {
  const IapShopScrollerRowData& row = *rowData;
  if (const std::optional<RowLook> look = FindRowLook(row)) return look->Height;
  throw OutOfRangeError(Format("{0} method doesn't handle ${1}.", "GetDefaultRowHeight", ShortNameOf(typeid(row))));
}

float IapShopUiResources::GetTopRowPacksRowHeight(const IapShopTopRowPacksRowData& rowData) const {
  // The 100 is added once, whatever the number of boxes. If small boxes were 200 and big ones 400,
  // two small and one big would give 100 + 200 + 200 + 400 = 900, and an empty list 100.
  float height = 100;
  for (const Shared<IapOfferData>& offer : rowData.IapOfferDataList) {
    height += offer->_tileType == TileType::Big ? _iapScrollerBigBoxPackRowHeight : _iapScrollerSmallBoxPackRowHeight;
  }
  return height;
}

bool IapShopUiResources::GetBackgroundTopEdgeColorForRow(const RowData& rowData, Color& color) const {
  const std::optional<Color> top = GetEdgeColors(*rowData).Top;
  color = top.value_or(Color::Clear);
  return top.has_value();
}

// False for a special sale heading even where its top edge has a colour, which is why the two
// edges are asked for separately.
bool IapShopUiResources::GetBackgroundBottomEdgeColorForRow(const RowData& rowData, Color& color) const {
  const std::optional<Color> bottom = GetEdgeColors(*rowData).Bottom;
  color = bottom.value_or(Color::Clear);
  return bottom.has_value();
}

float IapShopUiResources::GetDailyGiftPodiumHeight(bool unclaimed) const {
  return unclaimed ? _unclaimedGiftPodiumHeight : _claimedGiftPodiumHeight;
}

Ref<IapPackView> IapShopUiResources::GetCorrectViewSizePrefabForOfferData(const Shared<IapOfferData>& offer) const {
  // Every tile type but Big counts as small, the same test that sets the row heights, so a tile
  // and the space kept for it agree.
  return offer->_tileType == TileType::Big ? _iapFullWidthPackPrefab : _iapMiniPackPrefab;
}

Ref<IapPackView> IapShopUiResources::GetCorrectBoxViewSizePrefabForOfferData(const Shared<IapOfferData>& offer) const {
  return offer->_tileType == TileType::Big ? _iapBigBoxPackPrefab : _iapSmallBoxPackPrefab;
}

Ref<IapShopCategory> IapShopUiResources::GetShopCategoryFromOffer(const Shared<IapOfferData>& offer) const {
  const MainStoreOfferCategory category = offer->_worldIapPack->_iapOfferLocalData->_mainStoreOfferCategory;
  // There is no default case: a value outside these four leaves the switch and reaches the throw.
  switch (category) {
    case MainStoreOfferCategory::CharacterCreator:
      return _characterCreatorShopCategory;
    case MainStoreOfferCategory::Narrative:
      return _narrativeShopCategory;
    case MainStoreOfferCategory::Builder:
      return _builderShopCategory;
    case MainStoreOfferCategory::Bundles:
      return _bundlesShopCategory;
  }
  throw OutOfRangeError(Format("There is no UI category definied for {0} category.", category));
}

Ref<IapShopCategoryTabButton> IapShopUiResources::GetCategoryTabButtonPrefab(Ref<IapShopCategory> category) const {
  return category == _dailyGiftShopCategory ? _dailyGiftsCategoryTabButtonPrefab : _offersCategoryTabButtonPrefab;
}

std::optional<IapShopUiResources::RowLook> IapShopUiResources::FindRowLook(const IapShopScrollerRowData& row) const {
  if (AsShopRow<IapShopTopRowData>(row)) return RowLook{_iapShopTopRowPrefab, _iapShopTopRowHeight};
  if (AsShopRow<IapShopCategoryRowData>(row)) return RowLook{_iapShopCategoryRowPrefab, _iapShopCategoryRowHeight};
  if (AsShopRow<IapShopScrollerGiftCodesAndRestoreRowData>(row)) {
    return RowLook{_iapShopScrollerGiftCodesAndRestoreRowPrefab, _iapShopScrollerGiftCodesAndRestoreRowHeight};
  }
  if (AsShopRow<IapShopScrollerNoOffersRowData>(row)) {
    return RowLook{_iapScrollerNoOffersRowPrefab, _iapScrollerNoOffersRowHeight};
  }
  if (const auto* packs = AsShopRow<IapShopScrollerPackRowData>(row)) return GetPackRowLook(packs->IapOfferDataList);
  if (AsShopRow<IapShopTopScrollerDividerRowData>(row)) {
    return RowLook{_iapShopTopScrollerDividerRowPrefab, _categoryDividerRowHeight};
  }
  if (const auto* boxes = AsShopRow<IapShopTopRowPacksRowData>(row)) {
    return RowLook{_iapTopRowPacksRowPrefab, GetTopRowPacksRowHeight(*boxes)};
  }
  if (const auto* sale = AsShopRow<IapShopTopRowSpecialSaleEventRowData>(row)) {
    const Ref<IapShopListingCategory> category = sale->ShopListingCategory;
    // A row without a category, or with any other listing type, falls back to the special sale
    // look below.
    if (category && category->GetIapStoreListingType() == IapStoreListingType::UltimateBundleOffer) {
      return RowLook{_iapShopTopRowUltimateBundleRowPrefab, _iapShopTopRowUltimateBundleRowHeight};
    }
    return RowLook{_iapShopTopRowSpecialSaleEventRowPrefab, _iapShopTopRowSpecialSaleEventRowHeight};
  }
  if (AsShopRow<IapShopTopRowSubscriptionRowData>(row)) {
    return RowLook{_iapShopTopRowSubscriptionRowPrefab, _iapScrollerSubscriptionRowHeight};
  }
  if (const auto* gifts = AsShopRow<IapShopScrollerDailyGiftsRowData>(row)) {
    // Follows the row's state at the time of the call, so a height read before IsExpanded changed
    // is out of date.
    return RowLook{_iapShopScrollerDailyGiftsRowPrefab,
                   gifts->IsExpanded ? _iapScrollerDailyGiftsRowExpandedHeight : _iapScrollerDailyGiftsRowHeight};
  }
  // The one row that brings its own height in its data instead of taking it from a field of this
  // asset.
  if (const auto* heading = AsShopRow<IapShopScrollerSpecialSaleEventRowData>(row)) {
    return RowLook{_iapSHopScrollerSpecialSaleEventRowPrefab, heading->IapScrollerRowHeight};
  }
  // The callers turn this into an exception, each with its own message.
  return std::nullopt;
}

// Needs at least one offer, since the first sets the height of the whole row. A Big offer followed
// by a small one gives the double prefab at the big height. The video prefab is for a lone offer:
// with two or more, the test for a film isn't reached.
IapShopUiResources::RowLook IapShopUiResources::GetPackRowLook(const List<Shared<IapOfferData>>& offers) const {
  const Shared<IapOfferData> first = offers.First();
  const float height =
      first->_tileType == TileType::Big ? _iapScrollerBigPackRowHeight : _iapScrollerSmallPackRowHeight;
  if (offers.Count() > 1) return {_iapScrollerDoublePackRowPrefab, height};
  if (first->ShowVideo(IapUtils::IsVideoPlaybackEnabled())) return {_iapScrollerVideoPackRowPrefab, height};
  return {_iapScrollerSinglePackRowPrefab, height};
}

IapShopUiResources::EdgeColors IapShopUiResources::GetEdgeColors(const IapShopScrollerRowData& row) const {
  if (AsShopRow<IapShopScrollerDailyGiftsRowData>(row)) return {_dailyGiftsRowTopColor, _dailyGiftsRowBottomColor};
  if (AsShopRow<IapShopTopRowSubscriptionRowData>(row)) return {_subscriptionRowTopColor, _subscriptionRowBottomColor};
  if (AsShopRow<IapShopScrollerNoOffersRowData>(row)) {
    // Asked on each call, so the colours of this row can change while its data stays the same.
    // Without a subscription both edges take the list's own background, and the getters still
    // return true.
    if (ManagerSystem::Instance()->GetGameSubscriptionManager()->IsSubscriptionActive()) {
      return {_subscribedNoOffersTopColor, _subscribedNoOffersBottomColor};
    }
    return {_scrollerBackgroundColor, _scrollerBackgroundColor};
  }
  // Without a category there is no colour to take, and the heading ends up with neither edge.
  if (AsShopRow<IapShopScrollerSpecialSaleEventRowData>(row) && row.GetShopCategory()) {
    return {row.GetShopCategory()->GetBackgroundColor(), std::nullopt};
  }
  return {};
}

REGISTER(IapShopUiResources)

}  // namespace Corvane::World
