/*
 * Turns a question about two props or tags into a test of one: the flags choose the sides, and a
 * side that isn't chosen counts as passed.
 */
#include "game/Gameplay/conditions/InteractionCondition.h"

namespace Corvane::World {

bool Passes(const Shared<PropInteractionCondition>& condition, Ref<PropComponent> thisProp,
            Ref<PropComponent> otherProp) {
  return !condition || condition->CanInvoke(thisProp, otherProp);
}

// With neither flag set it passes without calling the test. Only the other prop is checked for
// none; this prop is handed on as it is.
bool ThisOtherPropInteractionCondition::CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  if (_checkThisProp && !CanInvoke(thisProp)) return false;
  return !_checkOtherProp || !otherProp || CanInvoke(otherProp);
}

bool ThisOtherInteractionCondition::CanInvoke(Ref<PropComponent>, Ref<PropTag> thisPropInteractionComponent,
                                              Ref<PropComponent>, Ref<PropTag> otherPropInteractionComponent) const {
  const auto passes = [this](Ref<PropTag> tag) { return tag && CanInvoke(tag); };
  return (!_checkThisProp || passes(thisPropInteractionComponent)) &&
         (!_checkOtherProp || passes(otherPropInteractionComponent));
}

REGISTER(InteractionCondition)
REGISTER(PropInteractionCondition)
REGISTER(ThisOtherPropInteractionCondition)
REGISTER(ThisOtherInteractionCondition)

}  // namespace Corvane::World
