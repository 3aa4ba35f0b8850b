/*
 * Keeps components in four queues, one for their start and one for each kind of update. Enter puts
 * a component that hasn't started into the first; RunUpdates empties that one and passes its
 * members on to the queues their type has callbacks for. So no update reaches a component before
 * its start. Members that are gone or no longer running are dropped while a queue runs.
 */
#include "engine/scene/UpdateLoop.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"

namespace Engine {

UpdateLoop::Queue UpdateLoop::_starts(1);
UpdateLoop::Queue UpdateLoop::_fixedUpdates(2);
UpdateLoop::Queue UpdateLoop::_updates(4);
UpdateLoop::Queue UpdateLoop::_lateUpdates(8);

void UpdateLoop::Queue::Add(Component& component) {
  // The bit covers newcomers and admitted entries alike, so a component switched off and on again
  // between two runs keeps its one entry.
  if (component._updateLists & _bit) return;
  component._updateLists |= _bit;
  _newcomers.push_back({component._type->GetCallbacks().Order, component._creationNumber, &component});
}

void UpdateLoop::Queue::AdmitNewcomers() {
  if (!std::is_sorted(_newcomers.begin(), _newcomers.end())) std::sort(_newcomers.begin(), _newcomers.end());
  const auto first = _entries.insert(_entries.end(), _newcomers.begin(), _newcomers.end());
  std::inplace_merge(_entries.begin(), first, _entries.end());
  _newcomers.clear();
}

template <class Call>
void UpdateLoop::Queue::Run(Call call) {
  if (HasNewcomers()) AdmitNewcomers();

  size_t kept = 0;
  // Callbacks may add components meanwhile; those wait among the newcomers, so this vector doesn't
  // grow under the loop. Entries that stay close up towards the front in their old order.
  for (const Entry& entry : _entries) {
    Component* component = entry.Member.Get();
    if (!component) continue;
    if (component->_isRunning && call(*component)) {
      _entries[kept++] = entry;
    } else {
      component->_updateLists &= ~_bit;
    }
  }
  _entries.resize(kept);
}

void UpdateLoop::Queue::Clear() {
  _entries.clear();
  _newcomers.clear();
}

void UpdateLoop::Enter(Component& component) {
  if (!component._isStarted) return _starts.Add(component);

  const FrameCallbacks& callbacks = component._type->GetCallbacks();
  if (callbacks.HasFixedUpdate) _fixedUpdates.Add(component);
  if (callbacks.HasUpdate) _updates.Add(component);
  if (callbacks.HasLateUpdate) _lateUpdates.Add(component);
}

void UpdateLoop::RunEach(Queue& queue, void (Component::*callback)()) {
  queue.Run([callback](Component& component) {
    Barrier([&] { (component.*callback)(); });
    return true;
  });
}

void UpdateLoop::RunFixedUpdates() {
  while (Clock::NextFixedStep()) RunEach(_fixedUpdates, &Component::FixedUpdate);
}

void UpdateLoop::RunUpdates() {
  // What is made in `Started` starts in the same frame.
  while (_starts.HasNewcomers()) {
    _starts.Run([](Component& component) {
      // Must come before Enter, which would otherwise choose the starts queue again; the bit there
      // is still set, so the component would reach no update queue.
      component._isStarted = true;
      Enter(component);
      Barrier([&] { component.Started(); });
      return false;
    });
  }
  RunEach(_updates, &Component::Update);
}

void UpdateLoop::RunLateUpdates() { RunEach(_lateUpdates, &Component::LateUpdate); }

void UpdateLoop::Reset() {
  for (Queue* queue : {&_starts, &_fixedUpdates, &_updates, &_lateUpdates}) queue->Clear();
}

FRAME_STEP(FixedUpdate, &UpdateLoop::RunFixedUpdates)
FRAME_STEP(Update, &UpdateLoop::RunUpdates)
FRAME_STEP(LateUpdate, &UpdateLoop::RunLateUpdates)
ON_RESET(Engine, &UpdateLoop::Reset)

}  // namespace Engine
