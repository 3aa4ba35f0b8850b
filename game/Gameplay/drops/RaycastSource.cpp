#include "game/Gameplay/drops/RaycastSource.h"

#include "game/Gameplay/Tags/Conditions/InteractionCondition.h"

namespace Corvane::World {

bool RaycastSource::CheckCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  return Passes(_condition, thisProp, otherProp);
}

REGISTER(RaycastSource, &RaycastSource::SetAllowedRaycastTargetTypes)

}  // namespace Corvane::World
