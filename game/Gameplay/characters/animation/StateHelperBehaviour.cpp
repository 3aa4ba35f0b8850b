#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"

#include <vector>

#include "engine/queries/Collider.h"

namespace Corvane::World {

void StateHelperBehaviour::OnStateEnter(Ref<Animator> animator, AnimatorStateInfo stateInfo, int layerIndex) {
  _normalizedTime = stateInfo.NormalizedTime;
  _isEntered = true;
  _animator = animator;
  _layerIndex = layerIndex;
  _stateNumber = stateInfo.Number;
  StateEnter.Raise(animator, stateInfo, layerIndex);
}

void StateHelperBehaviour::OnStateUpdate(Ref<Animator> animator, AnimatorStateInfo stateInfo, int layerIndex) {
  _normalizedTime = stateInfo.NormalizedTime;
  StateUpdate.Raise(animator, stateInfo, layerIndex);
}

void StateHelperBehaviour::OnStateExit(Ref<Animator> animator, AnimatorStateInfo stateInfo, int layerIndex) {
  _isEntered = false;
  StateExit.Raise(animator, stateInfo, layerIndex);
}

bool StateHelperBehaviour::IsFadingOut() const {
  return _isEntered && _animator->GetCurrentState(_layerIndex).Number != _stateNumber;
}

/// Keeps things out of a character's hands while it is in a state that is marked for it.
class DisableHandCollidersOnAnimationStateEnter : public Component {
  void Created() override {
    for (const Shared<StateHelperBehaviour>& helper : _characterAnimator->GetBehaviours<StateHelperBehaviour>()) {
      if (!helper->GetIdentifier() || !helper->GetIdentifier()->Identify(Ref<Object>(this))) continue;
      _connections.push_back(helper->StateEnter.Add([this](Ref<Animator>, AnimatorStateInfo, int) { Count(1); }));
      _connections.push_back(helper->StateExit.Add([this](Ref<Animator>, AnimatorStateInfo, int) { Count(-1); }));
    }
  }

  // From one marked state to another, the second is entered before the first is left.
  void Count(int change) {
    _enteredStates += change;
    for (Ref<Collider> collider : _handCollidersToDisable) collider->SetEnabled(_enteredStates <= 0);
  }

  Ref<Animator> _characterAnimator;
  List<Ref<Collider>> _handCollidersToDisable;

  int _enteredStates = 0;
  std::vector<Connection> _connections;

  FIELDS(Component, _characterAnimator, _handCollidersToDisable)
};

/// Marks a state for DisableHandCollidersOnAnimationStateEnter.
class DisableHandColliderStateHelperIdentifier : public IStateHelperBehaviourIdentifier {
  bool Identify(Ref<Object> identifier) const override {
    return identifier.As<DisableHandCollidersOnAnimationStateEnter>() != nullptr;
  }

  FIELDS(IStateHelperBehaviourIdentifier)
};

REGISTER(IStateHelperBehaviourIdentifier)
REGISTER(StateHelperBehaviour)
REGISTER(DisableHandCollidersOnAnimationStateEnter)
REGISTER(DisableHandColliderStateHelperIdentifier)

}  // namespace Corvane::World
