#include "game/platform/lifecycle/LifecycleEventHandler.h"

#include <deque>

#include "engine/core/Frame.h"

namespace Corvane::Enterprise {
namespace {

// A deque, so that a running action stays in its place when it registers another.
using LifecycleActions = std::deque<LifecycleEventHandler::Action>;

struct {
  LifecycleActions OnPause;
  LifecycleActions OnResume;
  LifecycleActions OnUpdate;
} lifecycleActions;

/// The lists only grow, so their length at the beginning is a snapshot.
void RunLifecyclePass(const LifecycleActions& actions) {
  for (size_t i = 0, count = actions.size(); i < count; ++i) {
    if (actions[i]) actions[i]();
  }
}

}  // namespace

void LifecycleEventHandler::RegisterOnPause(Action action) { lifecycleActions.OnPause.push_back(std::move(action)); }

void LifecycleEventHandler::RegisterOnResume(Action action) { lifecycleActions.OnResume.push_back(std::move(action)); }

void LifecycleEventHandler::RegisterOnUpdate(Action action) { lifecycleActions.OnUpdate.push_back(std::move(action)); }

void LifecycleEventHandler::TriggerOnPauseActions() { RunLifecyclePass(lifecycleActions.OnPause); }

void LifecycleEventHandler::TriggerOnResumeActions() { RunLifecyclePass(lifecycleActions.OnResume); }

void LifecycleEventHandler::TriggerOnUpdateActions() { RunLifecyclePass(lifecycleActions.OnUpdate); }

void LifecycleEventHandler::Reset() { lifecycleActions = {}; }

ON_RESET(Game, &LifecycleEventHandler::Reset)

}  // namespace Corvane::Enterprise
