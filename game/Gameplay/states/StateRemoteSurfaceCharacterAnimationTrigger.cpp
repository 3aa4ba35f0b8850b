/*
 * Makes characters on certain surfaces move to suit the state of a machine. The surfaces are found
 * by tag id and collected again as props with a map component load. From then on, state changes
 * act on the children already there, and surface events on those that come and go. Both use the
 * last parameter chosen for a pair index, which is kept when a pair without one follows.
 */
#include "game/Gameplay/states/StateRemoteSurfaceCharacterAnimationTrigger.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/RemoteTags.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void StatePairIndexToAnimationParameter::Apply(Ref<PropComponent> prop, bool isEntering) const {
  const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
  // Surfaces may also hold props that aren't characters; these are left alone.
  if (!character) return;

  const Ref<Animator> animator = character->GetCharacterAnimatorController()->GetAnimator();
  const int hash = AnimatorHash(_animationParameterName);
  switch (_animationParameterType) {
    case AnimationParameterType::Bool:
      return animator->SetBool(hash, isEntering ? _boolParameterEnterValue : _boolParameterExitValue);
    case AnimationParameterType::Int:
      return animator->SetInteger(hash, isEntering ? _intParameterEnterValue : _intParameterExitValue);
    case AnimationParameterType::Float:
      return animator->SetFloat(hash, isEntering ? _floatParameterEnterValue : _floatParameterExitValue);
    case AnimationParameterType::Trigger:
      // Withdrawn on leaving, so that a trigger the animator hasn't used yet doesn't fire later.
      return isEntering ? animator->SetTrigger(hash) : animator->ResetTrigger(hash);
  }
  throw OutOfRangeError();
}

void StateRemoteSurfaceCharacterAnimationTrigger::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetGameEventBus()->OnPropLoaded.Add(this, [this](Ref<PropComponent> loaded) {
    if (loaded->GetMapComponent()) CollectPropParents();
  }));
  UntilDespawn(_controlStateMachine->OnStateChanged.Add(
      this, [this](Ref<StateComponent>) { TryPlayAnimationsOnRemoteSurfaceChildren(); }));
  // The map may have been ready before this prop came, and then no load event need follow to start
  // the collecting.
  if (GetGameplaySession()->IsMapInitialized()) CollectPropParents();
}

List<Ref<PropParent>> StateRemoteSurfaceCharacterAnimationTrigger::FindPropParents() const {
  const List<Ref<PropParent>> all =
      CollectRemoteTags<PropParent>(*GetGameplaySession(), _targetPropParentTagIds, "PropParent");
  List<Ref<PropParent>> own = all.Clone();
  own.RemoveAll([this](Ref<PropParent> surface) { return surface->GetProp() != GetProp(); });
  // Surfaces on its own prop win. With two found here and three elsewhere, only the two are used;
  // with none here, all three are.
  return own.IsEmpty() ? all : own;
}

void StateRemoteSurfaceCharacterAnimationTrigger::CollectPropParents() {
  // The old connections have to go first, or a surface that is found again would answer each child
  // twice.
  CleanupCollectedPropParents();
  _collectedPropParents = FindPropParents();
  for (Ref<PropParent> surface : _collectedPropParents) {
    _surfaceEvents.push_back(surface->OnChildAdded.Add(this, [this](Ref<PropComponent> child) {
      // Empty until the machine has been in a pair that has a parameter; until then, children that
      // arrive or leave are ignored.
      if (_lastParameter) _lastParameter->Play(child);
    }));
    _surfaceEvents.push_back(surface->OnChildRemoved.Add(this, [this](Ref<PropComponent> child) {
      if (_lastParameter) _lastParameter->Stop(child);
    }));
  }
  // Children that were on a surface before the handlers were added raise no event, so they are
  // caught up with here.
  TryPlayAnimationsOnRemoteSurfaceChildren();
}

void StateRemoteSurfaceCharacterAnimationTrigger::CleanupCollectedPropParents() {
  _surfaceEvents.clear();
  _collectedPropParents.Clear();
}

void StateRemoteSurfaceCharacterAnimationTrigger::TryPlayAnimationsOnRemoteSurfaceChildren() {
  // When the new pair has no parameter, the previous one stays in place, so that the loop can stop
  // it. With an entry for index 1 only, going from 1 to 2 stops what 1 had started.
  const bool plays = TrySetLastStatePairIndexToAnimationParameter();
  if (!_lastParameter) return;
  for (Ref<PropParent> surface : _collectedPropParents) {
    // A collected surface can be gone by the time the state changes.
    if (!surface) continue;
    for (Ref<PropComponent> child : surface->GetChildren()) {
      plays ? _lastParameter->Play(child) : _lastParameter->Stop(child);
    }
  }
}

bool StateRemoteSurfaceCharacterAnimationTrigger::TrySetLastStatePairIndexToAnimationParameter() {
  for (Shared<StatePairIndexToAnimationParameter> parameter : _statePairToAnimationParameters) {
    // If several entries name the same index, the first one counts.
    if (parameter->GetStatePairIndex() != _controlStateMachine->GetCurrentStateIndex()) continue;
    _lastParameter = parameter;
    return true;
  }
  return false;
}

REGISTER(StatePairIndexToAnimationParameter)
REGISTER(StateRemoteSurfaceCharacterAnimationTrigger)

}  // namespace Corvane::World
