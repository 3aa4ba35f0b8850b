#pragma once

#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class MapComponent;

namespace AttachedVfxOrder {

/// For as long as the map lives, attached effects are drawn among the layers of the prop that they hang below.
void FollowFor(Ref<MapComponent> map);

}  // namespace AttachedVfxOrder
}  // namespace Corvane::World
