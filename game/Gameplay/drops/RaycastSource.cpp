/*
 * Answers two questions that a search puts to a source: whether it accepts a candidate, and
 * whether it looks past one that has refused.
 */
#include "game/Gameplay/drops/RaycastSource.h"

#include "game/Gameplay/conditions/InteractionCondition.h"

namespace Corvane::World {

bool RaycastSource::CheckCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  return Passes(_condition, thisProp, otherProp);
}

bool RaycastSource::SeesThrough(Ref<PropComponent> otherProp) const {
  // Left out, the condition counts as a no, so a refusing target can still hide things.
  return _seesThrough && _seesThrough->CanInvoke(GetProp(), otherProp);
}

REGISTER(RaycastSource, &RaycastSource::SetAllowedRaycastTargetTypes)

}  // namespace Corvane::World
