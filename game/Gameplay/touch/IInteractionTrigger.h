#pragma once

#include "engine/core/Event.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A tag that other tags can be set off by, without knowing whether a tap or a hover does it.
class IInteractionTrigger {
 public:
  virtual ~IInteractionTrigger() = default;

  Event<> OnTrigger;
};

}  // namespace Corvane::World
