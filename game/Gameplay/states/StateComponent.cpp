/*
 * Runs the effects of one state and answers the machine's questions about it. The machine asks
 * CanEnter first, then calls OnExit on the old state and OnEnter on the new one. Each of these
 * works the timeline before it tells any listener.
 */
#include "game/Gameplay/states/StateComponent.h"

#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void StateManagement::StateAction::Invoke() const {
  // A director without a timeline asset is passed over, like none at all.
  if (!_timelineDirector || !_timelineDirector->GetTimelineBinder()->GetTimelineAsset()) return;

  const Shared<ITimelineDirector> player = _timelineDirector->GetPlayer();
  switch (_actionType) {
    case TimelineDirectorActionType::Play:
      return player->PlayFromStart();
    case TimelineDirectorActionType::Stop:
      return player->Stop();
    case TimelineDirectorActionType::Pause:
      return player->Pause();
  }
  throw NotImplementedError();
}

bool StateComponent::CanEnter() { return !_enterCondition || _enterCondition->Evaluate(this); }

bool StateComponent::TryGetTransition(const StateTransitionData& data, Ref<StateComponent>& destinationState) const {
  for (const StateTransition& transition : _transitions) {
    // List order decides: a transition without a condition hides all that follow it. When none
    // fits, destinationState stays untouched.
    if (transition.GetCondition() && !transition.GetCondition()->Evaluate(data)) continue;
    destinationState = transition.GetToState();
    return true;
  }
  return false;
}

void StateComponent::OnEnter() {
  _enterAction.Invoke();
  _onEntered.Raise(this);
  OnEntered.Raise(this);
}

void StateComponent::OnExit() {
  _exitAction.Invoke();
  _onExited.Raise(this);
  OnExited.Raise(this);
}

REGISTER(StateManagement::StateAction)
REGISTER(StateEntryCondition)
REGISTER(StateTransitionCondition)
REGISTER(StateTransition)
REGISTER_AS("PropState", StateComponent)

}  // namespace Corvane::World
