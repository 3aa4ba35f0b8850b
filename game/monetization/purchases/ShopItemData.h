#pragma once

#include "engine/core/Text.h"
#include "game/platform/events/TriggerEnum.h"

namespace Corvane::Enterprise {

/// Where a purchase began, for its analytics events.
struct ShopItemData {
  Text ScreenId;
  TriggerEnum ShopItemTrigger = TriggerEnum::Shop;
};

}  // namespace Corvane::Enterprise
