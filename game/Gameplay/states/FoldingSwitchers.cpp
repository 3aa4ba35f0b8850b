/*
 * Changes the state of a foldable prop as it is moved about. The first tag folds its prop when
 * content reports a drag, and sets free what lay on it. The second follows a garment between
 * folded, held before a hanger and hanging: the potential drop handlers choose the state during a
 * drag, and HandleParentChanged chooses it when the prop has come to a surface.
 */
#include "game/Gameplay/states/FoldingSwitchers.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void FoldableSurfaceStateSwitcherComponent::HandleDragBegan() {
  const Ref<StateMachineComponent> machine = NamedOrOwn(_stateMachineComponent, *this);
  // A state that isn't linked matches nothing, so either of the two unfolded states may be left
  // out.
  const auto isIn = [&](Ref<StateComponent> state) { return state && machine->IsCurrentState(state); };
  if (!isIn(_unfoldedState) && !isIn(_defaultUnfoldedState)) return;

  machine->EnterState(_foldedState);
  UnparentChildren();
}

void FoldableSurfaceStateSwitcherComponent::UnparentChildren() {
  _propParentSceneObject->SetActive(false);
  GetProp()->UnparentChildren();
}

// The machine has to be settled first, because FindHangedDefaultState walks through its states,
// and throws if the hanged state isn't among them.
void WardrobePropStateSwitcherComponent::OnPropInitialized(Shared<SavedProp>) {
  _stateMachineComponent = NamedOrOwn(_stateMachineComponent, *this);
  UntilDespawn(GetProp()->OnParentChanged.Add(this, &WardrobePropStateSwitcherComponent::HandleParentChanged));
  _hangedDefaultState = FindHangedDefaultState();
}

Ref<StateComponent> WardrobePropStateSwitcherComponent::FindHangedDefaultState() const {
  for (const StatePair& pair : _stateMachineComponent->GetAllStates()) {
    if (pair.GetState() == _hangedWardrobeStateComponent) return pair.GetDefaultState();
  }
  throw InvalidOperationError(GetProp()->GetName() + ": HangedWardrobeState not linked in the StateMachineComponent");
}

void WardrobePropStateSwitcherComponent::HandleParentChanged(Ref<PropParent> surface) {
  const bool isHangable = surface && _hangInteractionCondition &&
                          _hangInteractionCondition->CanInvoke(GetProp(), this, surface->GetProp(), surface);
  // Done before the first change is passed over, so that a prop restored on a hanger has its
  // outline hidden as well.
  GetProp()->SetOutlineHidden(isHangable);

  // The first surface is the one that it was saved or made on. It is in the right state already.
  if (!std::exchange(_firstParentChangeHandled, true)) return;
  if (!isHangable) return Fold();
  // During a drag the state is left to the potential drop handlers.
  if (!IsDragged()) _stateMachineComponent->EnterState(_hangedWardrobeStateComponent);
}

// Leaves only the two hanging states. A prop in another state keeps it when it comes to a surface
// that it can't hang on.
void WardrobePropStateSwitcherComponent::Fold() {
  const Ref<StateComponent> state = _stateMachineComponent->GetCurrentState();
  if (state == _hangedWardrobeStateComponent || state == _hangedDefaultState) {
    _stateMachineComponent->EnterState(_foldedState);
  }
}

// Only a folded prop is shown as if hanging; from another state, the approach to a hanger changes
// nothing.
void WardrobePropStateSwitcherComponent::HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  if (LooksForHanger(source) && _stateMachineComponent->GetCurrentState() == _foldedState) {
    _stateMachineComponent->EnterState(_hangedDragStateComponent);
  }
}

void WardrobePropStateSwitcherComponent::HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  // A potential drop can also end because the prop was let go. It's no longer dragged then, and
  // folding it here could undo the hanging state that HandleParentChanged chose.
  if (IsDragged() && LooksForHanger(source)) _stateMachineComponent->EnterState(_foldedState);
}

// One of the two target types is enough.
bool WardrobePropStateSwitcherComponent::LooksForHanger(Ref<RaycastSource> source) {
  const RaycastTargetType types = source->GetAllowedRaycastTargetTypes();
  return HasFlag(types, RaycastTargetType::Hanger) || HasFlag(types, RaycastTargetType::CharacterWardrobe);
}

bool WardrobePropStateSwitcherComponent::IsDragged() const { return GetProp()->GetMovableComponent()->IsDragActive(); }

REGISTER(FoldableSurfaceStateSwitcherComponent, &FoldableSurfaceStateSwitcherComponent::HandleDragBegan,
         &FoldableSurfaceStateSwitcherComponent::UnparentChildren)
REGISTER(WardrobePropStateSwitcherComponent)

}  // namespace Corvane::World
