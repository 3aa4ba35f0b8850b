#pragma once

#include "engine/core/Enum.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Who made a prop, and so which of the session's pools limits it. Saved by its number.
ENUM(PropSpawnSource, None, PropSpawner, Builder);

}  // namespace Corvane::World
