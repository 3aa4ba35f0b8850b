#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A token by which props name a slot or a holder. It holds no data: others refer to it.
class Identifier : public Asset {
  FIELDS(Asset)
};

}  // namespace Corvane::World
