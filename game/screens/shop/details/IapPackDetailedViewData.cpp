/*
 * Works out how wide each column will be, so that a strip can be laid out before its cells exist.
 * A creative fixes its scale once, when it is made, and its width and the cell's picture size both
 * follow from that. The other widths are computed anew at each call from the packs or offers held.
 */
#include "game/screens/shop/details/IapPackDetailedViewData.h"

#include <algorithm>

#include "engine/graphics/Sprite.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/screens/shop/details/IapPackDetailedViews.h"

namespace Corvane::World {

IapPackDetailedViewCreativeData::IapPackDetailedViewCreativeData(Ref<IapPackDetailedUiResources> uiResources,
                                                                 List<ContentInfo> contentInfos, Ref<Sprite> picture,
                                                                 Engine::Color color)
    : ContentInfos(std::move(contentInfos)), Picture(picture), Color(color) {
  UiResources = uiResources;
  const int padding = HasContentInfos() ? uiResources->GetCreativeImageTopBottomPadding() : 0;
  const auto room = static_cast<float>(uiResources->GetInfoRowElementsHeight() - 2 * padding);
  // ImageScale is still 1 here, so this is the unscaled height; without a picture it is 0 and the
  // scale stays 1.
  const float height = GetScaledSize().y;
  // A picture 1280 high with room for 640 gets 0.5.
  if (height > room) ImageScale = room / height;
}

Vector2 IapPackDetailedViewCreativeData::GetScaledSize() const {
  constexpr float PointsPerWorldUnit = 100;
  return Picture ? Picture->GetSize() * PointsPerWorldUnit * ImageScale : Vector2(0, 0);
}

float IapPackDetailedViewCreativeData::GetWidth() const {
  if (!HasContentInfos()) return GetScaledSize().x;
  const auto padding = static_cast<float>(UiResources->GetCreativeImageLeftRightPadding());
  // With the default sizes, a scaled width of 500 gives 580 and is raised to 600, while 700 gives
  // 780.
  return std::max(IapPackDetailedViewBaseData::GetWidth(), GetScaledSize().x + 2 * padding);
}

int IapPackDetailedViewBundleInfoData::GetTilesPerColumn() const {
  // At least 1, because GetColumnCount divides by it.
  return std::max(UiResources->GetBundleInfoViewColumnPrefab()->GetIapTitleTiles().Count(), 1);
}

int IapPackDetailedViewBundleInfoData::GetColumnCount() const {
  // Rounds up: 7 packs at 3 tiles a column make (7 + 2) / 3 = 3 columns, and no packs make 0.
  return (BundlePacks.Count() + GetTilesPerColumn() - 1) / GetTilesPerColumn();
}

float IapPackDetailedViewBundleInfoData::GetWidth() const {
  return static_cast<float>(UiResources->GetBundleIapsListBordersWidth() +
                            UiResources->GetBundleIapsListSingleColumnWidth() * GetColumnCount());
}

float IapPackDetailedViewRelatedIapsData::GetWidth() const {
  int width = 0;
  for (const Shared<IapOfferData> offer : IapsOfferData) {
    // Any type but Big counts as small.
    const bool isBig = offer->_worldIapPack->_iapOfferLocalData->GetTileType() == TileType::Big;
    width += isBig ? UiResources->GetSingleBigIapWidth() : UiResources->GetSingleSmallIapWidth();
  }
  return static_cast<float>(width);
}

}  // namespace Corvane::World
