#pragma once

#include "game/screens/shop/tiles/IapPackView.h"
#include "game/screens/shop/tiles/MultiPrefabPool.h"

namespace Corvane::World {

class IapShopUiResources;

ENUM(IapPackPrefabType, Mini, FullWidth, FullWidthVideo, SmallBox, BigBox, MiniVideo, SmallBoxVideo, BigBoxVideo);

/// Ready tiles of every layout.
class IapPackViewPrefabPool : public MultiPrefabPool<IapPackView> {
 public:
  IapPackViewPrefabPool(Ref<IapShopUiResources> uiResources, Ref<Transform> poolParent, int defaultAndMaxCapacity);

  /// The card of a row.
  static IapPackPrefabType GetDefaultPrefabType(const Shared<IapOfferData>& offerData, bool videoEnabled);
  static IapPackPrefabType GetBoxPrefabType(const Shared<IapOfferData>& offerData, bool videoEnabled);

  Ref<IapPackView> Get(IapPackPrefabType type);
  /// Under the type that it was taken as: the video switch may have changed since.
  void Release(IapPackPrefabType type, Ref<IapPackView> instance);
};

}  // namespace Corvane::World
