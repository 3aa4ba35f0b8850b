#pragma once

#include <vector>

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// The points at which a child sees a prop and can take hold of it: spread evenly over all that is drawn of it and
/// takes fingers. They count from the attach point by which it rests, at the size that it has then.
struct Handles {
  /// None for what no finger moves.
  explicit Handles(Ref<PropComponent> prop);

  /// Those that it will have on that surface.
  std::vector<Vector2> FindOn(Ref<PropParent> surface) const;

  Ref<PropComponent> Prop;
  std::vector<Vector2> Points;
};

}  // namespace Corvane::World
