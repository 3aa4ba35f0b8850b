/*
 * Turns touches into steps of state machines. Taps and presses arrive through HandleTap and
 * HandlePointerDown, already filtered by the base classes. Drags and changes of surface arrive
 * through signals that are connected when the prop is initialised, and as no base class filters
 * those, they all go through Enter, which asks the condition and the builder mode itself.
 */
#include "game/Gameplay/reactions/TouchTransformers.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/session/RemoteTags.h"
#include "game/Gameplay/states/StateTransitionDataContainer.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void TappableTransformerComponent::HandleTap(Shared<TouchEventData>) {
  NamedOrOwn(_stateMachineComponent, *this)->TryEnterNextState();
}

void PointerDownTransformerComponent::HandlePointerDown(Shared<TouchEventData>) {
  const Ref<StateMachineComponent> machine = NamedOrOwn(_stateMachineComponent, *this);
  // _force matters only for a named state; the step to the next one ignores it.
  _stateToEnter ? machine->EnterState(_stateToEnter, _force) : machine->TryEnterNextState();
}

void RemoteTappableTransformerComponent::HandleTap(Shared<TouchEventData>) {
  bool hasAnyStepped = false;
  for (const Ref<StateMachineComponent>& machine : CollectRemoteTags<StateMachineComponent>(
           *GetGameplaySession(), _targetStateMachineTagIds, "StateMachineComponent")) {
    // With |= the step is made for every machine, even after one has succeeded; a short-circuiting
    // || with the result on its left would stop at the first success.
    hasAnyStepped |= TryStep(machine);
  }
  // Raised for each tap that gets here, even if no machine was found or none could step; the
  // second event needs at least one step.
  _onTapped.Raise();
  if (hasAnyStepped) _onAnyTransitionTriggered.Raise();
}

bool RemoteTappableTransformerComponent::TryStep(Ref<StateMachineComponent> machine) const {
  switch (_tapBehaviourType) {
    case TapBehaviourType::EnterNextState:
      return machine->TryEnterNextState();
    case TapBehaviourType::EnterSpecificState: {
      const auto state = machine->FindStateByName(_targetStateName);
      // A machine that has no state of that name counts as not stepped, and the others still get
      // their turn.
      return state && machine->EnterState(state);
    }
    case TapBehaviourType::EnterFirstViableTransition:
      // Without a container the transition is tried with default data.
      return machine->TryEnterFirstViableTransition(_transitionData ? _transitionData->GetValue()
                                                                    : StateTransitionData());
    case TapBehaviourType::EnterPreviousState:
      return machine->TryEnterPreviousState();
  }
  return false;
}

void DragDropTransformerComponent::OnPropInitialized(Shared<SavedProp>) {
  // A prop that can't be dragged still answers a change of its parent, which is connected below in
  // either case.
  if (const Ref<MovableComponent> movable = GetProp()->GetMovableComponent()) {
    UntilDespawn(movable->OnDragBegan.Add(this, &DragDropTransformerComponent::OnDragBegan));
    UntilDespawn(movable->OnDragEnded.Add(this, &DragDropTransformerComponent::OnDragEnded));
  }
  UntilDespawn(GetProp()->OnParentChanged.Add(this, &DragDropTransformerComponent::OnPropParentChanged));
}

void DragDropTransformerComponent::OnPropParentChanged(Ref<PropParent> propParent) {
  for (const ParentTagIdSpecificStates& specific : _parentSpecificLandedStates) {
    // The first entry that lists the parent's tag id wins, and the general list is not tried after
    // it, even if none of its states can be entered. With entries for {bed, sofa} and {bed},
    // landing on a bed uses the first. A null parent or an unlisted one gets _propLandedStates.
    if (propParent && specific._parentTagIds.Contains(propParent->GetTagId())) return Enter(specific._stateComponents);
  }
  Enter(_propLandedStates);
}

void DragDropTransformerComponent::Enter(const States& states) {
  // Asked anew for each event, so the lifting may be refused and the landing of the same drag
  // accepted.
  if (!Passes(_condition, GetProp()) || GetGameplaySession()->IsBuilderModeActive()) return;
  NamedOrOwn(_stateMachineComponent, *this)->EnterFirstEnterableStateSafe(states, _preventReenteringCurrentState);
}

REGISTER(TappableTransformerComponent)
REGISTER(PointerDownTransformerComponent)
REGISTER(RemoteTappableTransformerComponent)
REGISTER(ParentTagIdSpecificStates)
REGISTER(DragDropTransformerComponent, &DragDropTransformerComponent::OnDragBegan,
         &DragDropTransformerComponent::OnDragEnded, &DragDropTransformerComponent::OnPropParentChanged)

}  // namespace Corvane::World
