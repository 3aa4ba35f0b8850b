#pragma once

#include "game/data/actions/CharacterActionBase.h"

namespace Corvane::World {

class PropComponent;

/// Base of the conditions that look at the character, at the prop that offers the action, or at both.
class PropAvailabilityCondition : public AvailabilityCondition {
 public:
  /// A holder that is none passes.
  bool CanInvoke(Ref<PropComponent> characterProp, Ref<PropComponent> actionHolderProp) const;
  virtual bool CanInvoke(Ref<PropComponent> prop) const = 0;

 private:
  bool _checkCharacterProp = false;
  bool _checkActionHolderProp = false;

  FIELDS(AvailabilityCondition, _checkCharacterProp, _checkActionHolderProp)
};

}  // namespace Corvane::World
