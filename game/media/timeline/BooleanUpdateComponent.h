#pragma once

#include "engine/scene/Component.h"
#include "engine/types/AuthoredEvent.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A switch that content wires up, and that an EnableComponentTrack sets in every frame.
class BooleanUpdateComponent : public Component {
 public:
  AuthoredEvent<bool> OnChange;

  void UpdateStatus(bool isEnabled) { OnChange.Raise(isEnabled); }

  FIELDS(Component, OnChange)
};

}  // namespace Corvane::World
