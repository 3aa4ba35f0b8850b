#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Turns its prop and another into a third, if the recipes know one. Content hands it the other prop.
class PropCombinerComponent : public PropTag {
 public:
  void CombineWithProp(Ref<PropComponent> otherProp);

 private:
  AuthoredEvent<Ref<PropComponent>> _onCombinedPropSpawned;  // also when the other prop's tag has combined them

  FIELDS(PropTag, _onCombinedPropSpawned)
};

}  // namespace Corvane::World
