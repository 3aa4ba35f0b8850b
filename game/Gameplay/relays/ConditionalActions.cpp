/*
 * Each relay asks its condition about its own prop and the other one, then raises an action with
 * that other prop or steps a state machine. The run-once relay also keeps a flag that OnInit reads
 * from the saved prop and OnSave writes back, so it holds across sessions.
 */
#include "game/Gameplay/relays/ConditionalActions.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

void ConditionalPropActionComponent::Invoke(Ref<PropComponent> otherProp) {
  if (Passes(_condition, GetProp(), otherProp)) _action.Raise(otherProp);
}

void ConditionalPropActionWithElseComponent::Invoke(Ref<PropComponent> otherProp) {
  (Passes(_condition, GetProp(), otherProp) ? _actionIfConditionMet : _actionIfConditionNotMet).Raise(otherProp);
}

void ConditionalTransformerComponent::Invoke(Ref<PropComponent> otherProp) {
  if (!_stateMachine || !Passes(_condition, GetProp(), otherProp)) return;
  // The guard against entering the current state again is given only for a named target.
  if (!_targetState) return _stateMachine->EnterNextState();
  _stateMachine->EnterStateSafe(_targetState, /*preventReenteringCurrentState=*/true);
}

void RunOncePropActionComponent::Invoke(Ref<PropComponent> otherProp) {
  // Only a call that goes through uses up the one run. A refusal by the condition, or an action
  // without handlers, leaves it open for later.
  if (_actionRan || !_action.HasHandlers() || !Passes(_condition, GetProp(), otherProp)) return;
  // Set before the action is raised, so that a handler which calls Invoke again is turned away.
  _actionRan = true;
  _action.Raise(otherProp);
}

void RunOncePropActionComponent::OnInit(Shared<SavedProp> savedProp) {
  // Has to come before the run below, or a prop that already ran would run again at each load.
  if (savedProp) _actionRan = savedProp->RunOnceActionRan;
  if (_runOnInit) Invoke(GetProp());
}

void RunOncePropActionComponent::OnSave(Shared<SavedProp> savedProp) { savedProp->RunOnceActionRan = _actionRan; }

REGISTER(ConditionalPropActionComponent, &ConditionalPropActionComponent::Invoke)
REGISTER(ConditionalPropActionWithElseComponent, &ConditionalPropActionWithElseComponent::Invoke)
REGISTER(ConditionalTransformerComponent, &ConditionalTransformerComponent::Invoke)
REGISTER(RunOncePropActionComponent, &RunOncePropActionComponent::Invoke)

}  // namespace Corvane::World
