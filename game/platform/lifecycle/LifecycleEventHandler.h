#pragma once

#include <functional>

namespace Corvane::Enterprise {

/// Lets the framework's services hear of pause, resume and frames without a component of their own. Nothing is ever
/// taken off its lists: an action must hold or outlive what it uses.
class LifecycleEventHandler {
 public:
  using Action = std::function<void()>;

  static void RegisterOnPause(Action action);
  static void RegisterOnResume(Action action);
  static void RegisterOnUpdate(Action action);

  /// Each runs the actions in the order of registration. One that is registered meanwhile waits for the next pass;
  /// an error ends the pass and goes to the caller.
  static void TriggerOnPauseActions();
  static void TriggerOnResumeActions();
  static void TriggerOnUpdateActions();

  static void Reset();
};

}  // namespace Corvane::Enterprise
