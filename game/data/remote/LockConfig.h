#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// How much of a location is locked until its pack is bought. With Free the pack is given away.
ENUM(LockConfig, Full, Partial, Free);

}  // namespace Corvane::World
