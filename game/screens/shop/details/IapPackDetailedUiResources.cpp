/*
 * Tells from the window's shape which layout fits, and reaches the tile resources through the
 * shop's.
 */
#include "game/screens/shop/details/IapPackDetailedUiResources.h"

#include "engine/device/Window.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/details/IapPackDetailedRows.h"
#include "game/screens/shop/details/IapPackDetailedViews.h"

namespace Corvane::World {

bool IapPackDetailedUiResources::IsTabletAspectRatio() const {
  const Vector2 screen = Window::GetSize();
  // With the default 1.5, 2048 by 1536 passes (2048 <= 2304) and 1920 by 1080 fails (1920 > 1620).
  return screen.x <= _ipadAspectRatioLimit * screen.y;
}

Ref<IapPackUiResources> IapPackDetailedUiResources::GetIapPackUiResources() const {
  return _iapShopUiResources->GetIapPackUiResources();
}

REGISTER(IapPackDetailedUiResources)

}  // namespace Corvane::World
