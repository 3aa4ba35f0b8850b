#pragma once

#include "engine/animation/Animator.h"
#include "engine/core/Event.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class IAsyncActionExecutionHandle;

/// Tells for whom a state has its helper.
class IStateHelperBehaviourIdentifier : public Record {
 public:
  /// Whether the helper is the one that this component, or this handle, looks for. The component may be none.
  virtual bool Identify(Ref<Object>) const { return false; }
  virtual bool Identify(const IAsyncActionExecutionHandle&) const { return false; }

 protected:
  IStateHelperBehaviourIdentifier() = default;

  FIELDS(Record)
};

/// Tells code when its state is entered and left. Find one among `animator->GetBehaviours<StateHelperBehaviour>()`.
class StateHelperBehaviour : public StateBehaviour {
 public:
  /// With the index of the layer.
  using StateEvent = Event<Ref<Animator>, AnimatorStateInfo, int>;

  StateEvent StateEnter;
  StateEvent StateUpdate;
  StateEvent StateExit;

  /// May be none.
  Shared<IStateHelperBehaviourIdentifier> GetIdentifier() const { return _identifier; }
  void SetIdentifier(Shared<IStateHelperBehaviourIdentifier> identifier) { _identifier = identifier; }
  bool IsEntered() const { return _isEntered; }
  /// At the last enter or update.
  float GetNormalizedTime() const { return _normalizedTime; }

  /// Like `StateExit.Add`, for who has just asked for the state: an earlier visit that is fading out doesn't count.
  template <class Owner>
  Connection WhenLeft(Owner* owner, std::function<void()> handler) {
    return StateExit.Add(owner, [handler, isStale = IsFadingOut()](auto...) mutable {
      if (!std::exchange(isStale, false)) handler();
    });
  }

  void OnStateEnter(Ref<Animator> animator, AnimatorStateInfo stateInfo, int layerIndex) override;
  void OnStateUpdate(Ref<Animator> animator, AnimatorStateInfo stateInfo, int layerIndex) override;
  void OnStateExit(Ref<Animator> animator, AnimatorStateInfo stateInfo, int layerIndex) override;

 private:
  bool IsFadingOut() const;

  Shared<IStateHelperBehaviourIdentifier> _identifier;

  bool _isEntered = false;
  float _normalizedTime = 0;
  Ref<Animator> _animator;
  int _layerIndex = 0;
  int _stateNumber = 0;

  FIELDS(StateBehaviour, _identifier)
};

}  // namespace Corvane::World
