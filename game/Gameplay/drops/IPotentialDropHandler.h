#pragma once

#include "game/Gameplay/drops/RaycastTarget.h"

namespace Corvane::World {

/// A tag that hears when a carried prop begins and ends to hover over a target that is no surface. On the carried prop
/// it sits beside the GravityComponent or the PotentialDropActivatorComponent, on the other beside the target. Letting
/// go ends the hover before the prop falls. A target that has gone meanwhile, as a plant that grew into the next, is
/// null at the end.
class IPotentialDropHandler {
 public:
  virtual ~IPotentialDropHandler() = default;

  virtual void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) = 0;
  virtual void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) = 0;
};

}  // namespace Corvane::World
