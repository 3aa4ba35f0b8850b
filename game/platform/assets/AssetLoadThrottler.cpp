/*
 * Counts free slots and queues a promise for each caller that finds none. TakeSlot takes a slot or
 * waits in the queue, and ReleaseSlot passes what is free to the front of it, so each slot taken
 * must come back through one ReleaseSlot.
 */
#include "game/platform/assets/AssetLoadThrottler.h"

namespace Corvane::World {

AssetLoadThrottler::AssetLoadThrottler(int maxConcurrentLoads) : _freeSlots(maxConcurrentLoads) {
  if (maxConcurrentLoads < 1) throw OutOfRangeError("maxConcurrentLoads");
}

Task<> AssetLoadThrottler::TakeSlot(std::stop_token token) {
  if (_isDisposed) throw ObjectDisposedError();
  ThrowIfCancelled(token);
  // The queue counts too: a call made while ReleaseSlot hands over may see a free slot, and must
  // still line up behind the others.
  if (_freeSlots > 0 && _waiting.empty()) {
    --_freeSlots;
    co_return;
  }

  const TaskSource<> turn = _waiting.emplace_back();
  const std::stop_callback<std::function<void()>> cancel(token, [turn] { TaskSource<>(turn).TrySetCancelled(); });
  const Task<> waiting = turn.GetTask();
  co_await waiting;
}

void AssetLoadThrottler::ReleaseSlot() {
  ++_freeSlots;
  // A load that is done at once comes back here inside the loop.
  if (std::exchange(_isHandingOver, true)) return;

  while (_freeSlots > 0 && !_waiting.empty()) {
    const TaskSource<> next = _waiting.front();
    _waiting.pop_front();
    // A turn that its token has cancelled is dropped without costing a slot.
    if (next.GetTask().IsDone()) continue;
    --_freeSlots;
    next.SetResult();
  }
  _isHandingOver = false;
}

void AssetLoadThrottler::Dispose() {
  _isDisposed = true;
  for (const TaskSource<>& turn : std::exchange(_waiting, {})) turn.TrySetCancelled();
}

}  // namespace Corvane::World
