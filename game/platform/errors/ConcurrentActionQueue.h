#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "engine/core/Shared.h"

namespace Corvane::Enterprise {

/// Runs actions on the main thread, in the order in which any threads handed them in.
class ConcurrentActionQueue : public Engine::SharedObject {
 public:
  using Action = std::function<void()>;

  /// On the main thread the action runs at once, after all that is queued; else at the beginning of a frame.
  void Enqueue(Action action);
  /// Runs what is queued now. An error goes to the caller, and the rest stays queued.
  void Flush();

 private:
  size_t Count();
  Action TakeOldest();

  std::mutex _mutex;
  std::deque<Action> _actions;
};

}  // namespace Corvane::Enterprise
