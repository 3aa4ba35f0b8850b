#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A token by which props name a slot or a holder. It is nothing but itself.
class Identifier : public Asset {
  FIELDS(Asset)
};

}  // namespace Corvane::World
