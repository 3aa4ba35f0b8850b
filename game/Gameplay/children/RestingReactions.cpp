/*
 * Turns changes in what rests on what into states and calls. One tag watches a surface and
 * switches by whether anything lies there, one waits on the session's event bus for its own prop's
 * finished moves, and one follows its prop's parent and load. An optional condition decides which
 * props count, and states are entered through a state machine that is looked up at each change.
 */
#include "game/Gameplay/children/RestingReactions.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void OnChildLandedTransformerComponent::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(_surface->OnChildAdded.Add(this, &OnChildLandedTransformerComponent::HandleChildArrived));
  // A prop may be added while it still falls, and is then passed over. The landing event brings it
  // here a second time.
  UntilDespawn(_surface->OnChildLanded.Add(this, &OnChildLandedTransformerComponent::HandleChildArrived));
  UntilDespawn(_surface->OnChildRemoved.Add(this, &OnChildLandedTransformerComponent::HandleChildRemoved));
}

void OnChildLandedTransformerComponent::HandleChildArrived(Ref<PropComponent> child) {
  if (child && !child->IsFallingDown() && Passes(_condition, GetProp(), child)) EnterUnlessCurrent(_onState);
}

void OnChildLandedTransformerComponent::HandleChildRemoved(Ref<PropComponent>) {
  // Counts all children, also those that the condition refused. With two on the surface, the first
  // to leave changes nothing.
  if (_surface->GetChildren().IsEmpty()) EnterUnlessCurrent(_offState);
}

void OnChildLandedTransformerComponent::EnterUnlessCurrent(Ref<StateComponent> state) const {
  const Ref<StateMachineComponent> machine = NamedOrOwn(_stateMachineComponent, *this);
  if (!machine->IsCurrentState(state)) machine->EnterState(state);
}

void OnParentChangedComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(GetGameEventBus()->OnPropMoveEnded.Add(this, &OnParentChangedComponent::HandleMoveEnded));
}

void OnParentChangedComponent::HandleMoveEnded(Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent> newSurface) {
  // The bus reports the moves of other props too, and a move may end on no surface.
  if (prop != GetProp() || !newSurface) return;
  if (Passes(_condition, prop, newSurface->GetProp())) _onParentChanged.Raise(newSurface->GetProp());
}

void OnParentedTransformerComponent::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetProp()->OnParentChanged.Add(this, &OnParentedTransformerComponent::HandleParentChanged));
  UntilDespawn(GetProp()->OnChildrenChanged.Add(this, &OnParentedTransformerComponent::HandleChildrenChanged));
}

void OnParentedTransformerComponent::HandleParentChanged(Ref<PropParent> surface) {
  const Ref<PropComponent> parent = surface ? surface->GetProp() : nullptr;
  // A parent that is still loading its children is ignored. No parent at all goes on, and leads to
  // the unparented state.
  if (parent && !parent->HasLoadedChildren()) return;

  const Ref<StateMachineComponent> machine = NamedOrOwn(_stateMachineComponent, *this);
  const bool isParented = parent && Passes(_condition, GetProp(), parent);
  // Only the unparented state is guarded against a second entry. While the condition holds, each
  // change of the load enters the parented state anew and raises the action again.
  if (!isParented && machine->IsCurrentState(_onUnparentedState)) return;
  machine->EnterState(isParented ? _onParentedState : _onUnparentedState);
  _onStateChangeAction.Raise();
}

void OnParentedTransformerComponent::HandleChildrenChanged() {
  // The surface is the same as before, but the condition may answer otherwise now that the load
  // has changed.
  if (GetProp()->GetParentProp()) HandleParentChanged(GetProp()->GetParentSurface());
}

REGISTER(OnChildLandedTransformerComponent)
REGISTER(OnParentChangedComponent)
REGISTER(OnParentedTransformerComponent)

}  // namespace Corvane::World
