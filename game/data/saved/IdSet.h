#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A set in its saved form: every id maps to true, and only its presence counts.
using IdSet = OrderedMap<std::string, bool>;

}  // namespace Corvane::World
