/*
 * Collects actions from worker threads under a lock and runs them one by one outside it, since an
 * action may enqueue another.
 */
#include "game/platform/errors/ConcurrentActionQueue.h"

#include "engine/core/Background.h"

namespace Corvane::Enterprise {

void ConcurrentActionQueue::Enqueue(Action action) {
  if (Engine::IsMainThread()) {
    Flush();
    return action();
  }

  std::lock_guard lock(_mutex);
  _actions.push_back(std::move(action));
  // The posted call shares ownership, so the queue lives until it has run.
  Engine::Post([queue = Engine::Shared(this)] { queue->Flush(); });
}

void ConcurrentActionQueue::Flush() {
  // Counted once, so actions that workers add meanwhile can wait for their own posted flush.
  for (size_t count = Count(); count > 0; --count) {
    // None when an action has reported something itself, and so flushed the rest.
    if (Action action = TakeOldest()) action();
  }
}

size_t ConcurrentActionQueue::Count() {
  std::lock_guard lock(_mutex);
  return _actions.size();
}

ConcurrentActionQueue::Action ConcurrentActionQueue::TakeOldest() {
  std::lock_guard lock(_mutex);
  if (_actions.empty()) return nullptr;
  Action action = std::move(_actions.front());
  _actions.pop_front();
  return action;
}

}  // namespace Corvane::Enterprise
