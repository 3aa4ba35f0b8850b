/*
 * Moves a component through its life, from `Created` through `Enabled` and `Disabled` to
 * `Destroyed`. `Sync` compares what should be with the flags and makes the callbacks due. Flags
 * are set before the callback they belong to, so a callback that leads back here doesn't get it
 * twice.
 */
#include "engine/scene/Component.h"

#include "engine/core/Log.h"
#include "engine/scene/UpdateLoop.h"

namespace Engine {

void Component::SetEnabled(bool enabled) {
  if (_enabled == enabled) return;
  _enabled = enabled;
  Sync();
}

void Component::NotifyFieldsChanged() {
  FieldsChanged();
  Sync();
}

void Component::Adopt(SceneObject& owner, const Type& type) {
  static uint64_t made = 0;
  _owner = &owner;
  _type = &type;
  _creationNumber = ++made;
}

void Component::Sync() {
  if (!IsAlive()) return;
  if (!_isCreated && !_isEnding && _owner->_isActiveInHierarchy) {
    _isCreated = true;
    Barrier([&] { Created(); });
    // `Created` may have destroyed the component.
    if (!IsAlive()) return;
  }

  const bool shouldRun = _enabled && !_isEnding && _owner->_isActiveInHierarchy;
  if (_isRunning == shouldRun) return;

  _isRunning = shouldRun;
  UpdateLoop::CountSwitch();
  if (shouldRun) UpdateLoop::Enter(*this);
  Barrier([&] { shouldRun ? Enabled() : Disabled(); });
  if (!shouldRun) UpdateLoop::OnStopped.RaiseThrough(Barrier, this);
}

void Component::Tell(void (Component::*callback)()) {
  if (_isCreated && !_isEnding) Barrier([&] { (this->*callback)(); });
}

void Component::TellDestroyed() {
  if (!_isCreated || _isDestroyed) return;
  _isDestroyed = true;
  Barrier([&] { Destroyed(); });
}

void Component::End() {
  if (AsTransform()) throw InvalidOperationError("A transform ends only with its object.");

  // Set first, so that `Sync` sees a component that should no longer run and calls `Disabled`
  // before `Destroyed` comes.
  _isEnding = true;
  Sync();
  TellDestroyed();
  // Those callbacks may have ended it already.
  if (!IsAlive()) return;

  std::erase(_owner->_components, this);
  Retire();
}

REGISTER(Component, &Component::SetEnabled)

}  // namespace Engine
