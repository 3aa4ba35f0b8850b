#pragma once

#include "engine/json/JsonRecord.h"
#include "game/serialization/UserEntity.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The game's user state in the framework's keeping.
struct WorldUserEntity : UserEntity {
  static constexpr bool CanRead = true;
};

}  // namespace Corvane::World
