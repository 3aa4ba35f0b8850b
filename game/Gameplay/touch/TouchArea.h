#pragma once

#include "engine/queries/Collider.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

class PropComponent;

/// The first collider of the prop's own that takes fingers, or none.
Ref<Collider> FindTouchCollider(Ref<PropComponent> prop);

}  // namespace Corvane::World
