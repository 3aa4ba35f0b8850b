#pragma once

#include "engine/core/Shared.h"
#include "game/states/SceneStateMachine.h"

namespace Corvane::SceneStateMachine {

/// What a change of state carries to the controller that it enters. Each screen derives its own.
class StateData {
 public:
  virtual ~StateData() = default;

 protected:
  StateData() = default;
};

}  // namespace Corvane::SceneStateMachine
