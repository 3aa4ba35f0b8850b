/*
 * Listens to the state machine manager and passes its loading events on to the performance
 * tracker, by state name and layer index. The state machine manager must already exist when the
 * constructor runs.
 */
#include "game/managers/PerformanceTrackerAppInfoProvider.h"

#include "game/analytics/performance/PerformanceTracker.h"
#include "game/managers/ManagerSystem.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

PerformanceTrackerAppInfoProvider::PerformanceTrackerAppInfoProvider() {
  // The tracker is made after this, and so is asked for each time.
  const auto startsLoading = [](const auto& layer, const auto& state) {
    if (state->IsDefault()) return;
    ManagerSystem::Instance()->GetPerformanceTracker()->ScreenWillChange(state->GetName(), layer->GetLayerIndex());
  };
  const auto hasLoaded = [](const auto& layer, const auto& state, double loadTime) {
    const Shared<PerformanceTracker> tracker = ManagerSystem::Instance()->GetPerformanceTracker();
    // A default state is no screen: the layer is reported as showing none, and no load time is
    // tracked. The start of its loading isn't reported either.
    if (state->IsDefault()) return tracker->ScreenDidChange(nullptr, layer->GetLayerIndex());

    tracker->ScreenDidChange(state->GetName(), layer->GetLayerIndex());
    tracker->TrackScreenTransition(state->GetName(), loadTime);
  };

  const Ref<StateMachineManager> states = ManagerSystem::Instance()->GetStateMachineManager();
  states->OnStateStartsLoading.Add(this, startsLoading).Keep();
  states->OnAfterStateLoadingComplete.Add(this, hasLoaded).Keep();
}

}  // namespace Corvane::World
