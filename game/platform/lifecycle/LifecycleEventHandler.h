#pragma once

#include "engine/core/Event.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Lets the framework's services hear of pause, resume and frames without a component of their own. An action is a
/// member function of its owner or a lambda, and ends with the owner.
class LifecycleEventHandler {
 public:
  static void RegisterOnPause(KnownOwner auto* owner, auto action) { _onPause.Add(owner, action).Keep(); }
  static void RegisterOnResume(KnownOwner auto* owner, auto action) { _onResume.Add(owner, action).Keep(); }
  static void RegisterOnUpdate(KnownOwner auto* owner, auto action) { _onUpdate.Add(owner, action).Keep(); }

  /// Each runs the actions in the order of registration. One that is registered meanwhile waits for the next pass;
  /// an error ends the pass and goes to the caller.
  static void TriggerOnPauseActions() { _onPause.Raise(); }
  static void TriggerOnResumeActions() { _onResume.Raise(); }
  static void TriggerOnUpdateActions() { _onUpdate.Raise(); }

  static void Reset();

 private:
  static inline Event<> _onPause;
  static inline Event<> _onResume;
  static inline Event<> _onUpdate;
};

}  // namespace Corvane::Enterprise
