/*
 * Picks a tile's prefab type from an offer and keeps one pool for each type. Callers choose a type
 * with GetDefaultPrefabType or GetBoxPrefabType, pass it to Get, and need it again for Release.
 * The enumerator's name is the key throughout.
 */
#include "game/screens/shop/tiles/IapPackViewPrefabPool.h"

#include "game/data/shop/IapOfferData.h"
#include "game/screens/shop/IapShopUiResources.h"

namespace Corvane::World {

IapPackViewPrefabPool::IapPackViewPrefabPool(Ref<IapShopUiResources> uiResources, Ref<Transform> poolParent,
                                             int defaultAndMaxCapacity)
    : MultiPrefabPool(poolParent, defaultAndMaxCapacity) {
  using enum IapPackPrefabType;
  // Get and Release build the same key with ToString, so a new type needs a line here before it
  // can be asked for.
  AddPool(ToString(Mini), uiResources->GetIapMiniPackPrefab());
  AddPool(ToString(FullWidth), uiResources->GetIapFullWidthPackPrefab());
  AddPool(ToString(SmallBox), uiResources->GetIapSmallBoxPackPrefab());
  AddPool(ToString(BigBox), uiResources->GetIapBigBoxPackPrefab());
  AddPool(ToString(FullWidthVideo), uiResources->GetIapFullWidthVidePackPrefab());
  AddPool(ToString(MiniVideo), uiResources->GetIapMiniVideoPackPrefab());
  AddPool(ToString(SmallBoxVideo), uiResources->GetIapSmallBoxVideoPackPrefab());
  AddPool(ToString(BigBoxVideo), uiResources->GetIapBigBoxVideoPackPrefab());
}

// A Big offer with a video gives FullWidthVideo, and one of another size without a video gives
// Mini.
IapPackPrefabType IapPackViewPrefabPool::GetDefaultPrefabType(const Shared<IapOfferData>& offerData,
                                                              bool videoEnabled) {
  using enum IapPackPrefabType;
  const bool isBig = offerData->_tileType == TileType::Big;
  // The offer has its say too: videoEnabled is only handed to ShowVideo.
  // IapPackVideoView::Initialize asks IapUtils for that setting itself, so the caller's value
  // should agree with it.
  if (offerData->ShowVideo(videoEnabled)) return isBig ? FullWidthVideo : MiniVideo;
  return isBig ? FullWidth : Mini;
}

// Chooses as GetDefaultPrefabType does, but among the box prefabs.
IapPackPrefabType IapPackViewPrefabPool::GetBoxPrefabType(const Shared<IapOfferData>& offerData, bool videoEnabled) {
  using enum IapPackPrefabType;
  const bool isBig = offerData->_tileType == TileType::Big;
  if (offerData->ShowVideo(videoEnabled)) return isBig ? BigBoxVideo : SmallBoxVideo;
  return isBig ? BigBox : SmallBox;
}

Ref<IapPackView> IapPackViewPrefabPool::Get(IapPackPrefabType type) { return MultiPrefabPool::Get(ToString(type)); }

// The type must be the one given to Get, since the pool is found by it and not by the instance.
void IapPackViewPrefabPool::Release(IapPackPrefabType type, Ref<IapPackView> instance) {
  MultiPrefabPool::Release(ToString(type), instance);
}

}  // namespace Corvane::World
