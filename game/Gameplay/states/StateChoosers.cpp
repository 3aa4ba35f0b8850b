/*
 * Carries out the ways of choosing that the helpers offer: by the drop target's tags, by turns, by
 * the year or by chance. None of them changes a state itself; each ends in a call on a
 * StateMachineComponent, which asks conditions and tells its listeners. The group helper and the
 * random helper also remember their last choice, and the next one depends on it.
 */
#include "game/Gameplay/states/StateChoosers.h"

#include "engine/core/Clock.h"
#include "engine/math/Random.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/states/StateTransitionDataContainer.h"

namespace Corvane::World {

void RemoteStateMachineTransformerComponent::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  // An id that the target's prop has no machine for is passed over, so one carried prop can list
  // the tags of several kinds of target.
  for (const std::string& id : _targetStateMachineTagIds) {
    Ref<StateMachineComponent> machine;
    if (target->GetProp()->GetTags().TryGetTagById(id, machine)) Step(machine);
  }
}

void RemoteStateMachineTransformerComponent::Step(Ref<StateMachineComponent> machine) const {
  switch (_tapBehaviourType) {
    case RemoteStateMachineBehaviourType::EnterNextState:
      return machine->EnterNextState();
    case RemoteStateMachineBehaviourType::EnterSpecificState:
      // An unknown name gives no state, which EnterStateSafe ignores. With false, a state that is
      // already current is entered again.
      return machine->EnterStateSafe(machine->FindStateByName(_targetStateName), false);
    case RemoteStateMachineBehaviourType::EnterFirstViableTransition:
      machine->TryEnterFirstViableTransition(_transitionData ? _transitionData->GetValue() : StateTransitionData());
  }
}

void StateGroupTransformerComponent::EnterNextStateGroup() {
  if (int index = 0; TryGetNextStateGroupIndex(index)) EnterStateGroup(index);
}

void StateGroupTransformerComponent::EnterStateGroup(int index) {
  const auto states = _stateGroups[index].GetStates();
  // Set before a state is asked, so that the next call moves on to the following group even when
  // this one refuses.
  _currentStateGroupIndex = index;
  for (Ref<StateComponent> state : states) {
    if (!state->CanEnter()) continue;
    // Forced because CanEnter was asked just above.
    NamedOrOwn(_stateMachineComponent, *this)->EnterState(state, /*force=*/true);
    return;
  }
}

bool StateGroupTransformerComponent::TryGetNextStateGroupIndex(int& index) const {
  if (_stateGroups.IsEmpty()) return false;
  // Wraps round: of three groups, 2 is followed by (2 + 1) % 3 = 0.
  index = (_currentStateGroupIndex + 1) % _stateGroups.Count();
  return true;
}

int StateGroupTransformerComponent::GetCurrentStateGroupIndex() const {
  const Ref<StateMachineComponent> machine = NamedOrOwn(_stateMachineComponent, *this);
  for (int index = 0; index < _stateGroups.Count(); ++index) {
    for (Ref<StateComponent> state : _stateGroups[index].GetStates()) {
      // Matches either state of the current pair, so a group needs to list only one of them.
      if (machine->IsCurrentState(state)) return index;
    }
  }
  throw ArgumentError("Unable to find state group index for current state: " + machine->GetCurrentStateName());
}

void YearlyStateShifter::Created() {
  // Begun in 2020, a prop created in 2033 gets 13 % 12 = 1 step. A clock that is behind the start
  // year gives no positive number and rotates nothing.
  const int years = (GetCurrentYear() - _startYear) % YearsOfCycle;
  if (years > 0) NamedOrOwn(_stateMachineComponent, *this)->RotateStates(years);
}

int YearlyStateShifter::GetCurrentYear() { return Clock::GetUtcNow().ToLocalTime().GetYear(); }

void StateMachineRandomHelper::EnterRandomState() {
  int index = Random::Below(_states.Count());
  // A repeated draw becomes the next in the list: of three, a second 2 turns into 0. A single
  // state comes again, as (0 + 1) % 1 is 0.
  if (_avoidSameStateTwice && index == _lastStateIndex) index = (index + 1) % _states.Count();
  const Ref<StateComponent> state = _states[index];
  _lastStateIndex = index;
  NamedOrOwn(_stateMachine, *this)->EnterState(state);
}

REGISTER(RemoteStateMachineTransformerComponent)
REGISTER(StateGroupTransformerComponent, &StateGroupTransformerComponent::EnterNextStateGroup,
         &StateGroupTransformerComponent::EnterStateGroup)
REGISTER(StateGroupTransformerComponent::StateGroup)
REGISTER(YearlyStateShifter)
REGISTER(StateMachineRandomHelper, &StateMachineRandomHelper::EnterRandomState)

}  // namespace Corvane::World
