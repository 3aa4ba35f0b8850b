/*
 * Puts one tile from the shared pool into each column that has an offer, and passes the word to
 * play or stop on to its video tiles. SetData gives the old tiles back before it takes new ones,
 * so a recycled cell does not keep those of its former row.
 */
#include "game/screens/shop/rows/IapShopScrollerPacksRow.h"

#include "game/screens/shop/tiles/IapPackVideoView.h"
#include "game/screens/shop/tiles/IapPackViewPrefabPool.h"

namespace Corvane::World {

void IapShopScrollerPacksRow::SetData(Shared<IapShopScrollerRowData> data) {
  const auto row = data.As<IapShopScrollerPackRowData>();
  _rowIndex = row->OfferRowIndex;
  _displayedIapOffers = row->IapOfferDataList;

  ReturnTiles();
  for (int column = 0; column < _displayedIapOffers.Count() && column < _columnContainers.Count(); ++column) {
    const Shared<IapOfferData> offer = _displayedIapOffers[column];
    // A missing offer leaves its column empty; the later ones keep their places.
    if (!offer) continue;
    TakeTile(IapPackViewPrefabPool::GetDefaultPrefabType(offer, IapUtils::IsVideoPlaybackEnabled()), offer,
             _columnContainers[column]);
  }
}

void IapShopScrollerPacksRow::OnScrollerUpdate(bool shouldBeActive) {
  List<Ref<IapPackView>> views;
  GatherPackViews(views);
  for (const Ref<IapPackView> view : views) {
    // Tiles of other kinds have no film and are passed over.
    if (const auto video = view.As<IapPackVideoView>()) video->SetVideoEnabled(shouldBeActive);
  }
}

void IapShopScrollerPacksRow::Disabled() {
  IapShopScrollerRowBase::Disabled();
  _rowIndex = -1;
}

REGISTER(IapShopScrollerPacksRow)
REGISTER(IapShopScrollerVideoPacksRow)

}  // namespace Corvane::World
