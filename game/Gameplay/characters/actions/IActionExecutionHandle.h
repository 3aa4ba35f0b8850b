#pragma once

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// One run of one action of a character.
class IActionExecutionHandle : public SharedObject {
 public:
  virtual ~IActionExecutionHandle() = default;

  /// Once, after the character has taken the handle as its current one.
  virtual void Execute() = 0;
};

/// A run that comes to an end. However it ends, it listens to the animator no more.
class IAsyncActionExecutionHandle : public IActionExecutionHandle {
 public:
  // Either may be raised from inside Execute.
  Event<Shared<IAsyncActionExecutionHandle>> OnComplete;
  Event<Shared<IAsyncActionExecutionHandle>> OnAbort;

  virtual void Abort() = 0;
  /// Late in every frame, for as long as it is the current one.
  virtual void Update() {}
};

}  // namespace Corvane::World
