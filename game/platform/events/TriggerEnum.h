#pragma once

#include "engine/core/Enum.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// What brought an item of the shop before the player.
ENUM(TriggerEnum, Shop, Auto, Manual, Undefined);

}  // namespace Corvane::Enterprise
