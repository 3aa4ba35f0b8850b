// The behaviours by which the states of a graph set its parameters.

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorClip.h"
#include "engine/math/Random.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Whether an ActionableStateBehaviour may fire now.
class StateBehaviourCondition : public StateBehaviour {
 public:
  virtual bool CanInvoke(Ref<Animator> animator) const = 0;

  FIELDS(StateBehaviour)
};

/// Not while the first layer plays a clip whose name begins with "Sleep".
class IsNotSleepCondition : public StateBehaviourCondition {
  bool CanInvoke(Ref<Animator> animator) const override {
    for (Ref<AnimatorClip> clip : animator->GetCurrentClips(0)) {
      const std::string_view name = clip->GetName();
      if (name.substr(name.rfind('/') + 1).starts_with("Sleep")) return false;
    }
    return true;
  }

  FIELDS(StateBehaviourCondition)
};

/// Fires a trigger at a random point of its state, once for each time that the state is entered.
class ActionableStateBehaviour : public StateBehaviour {
  void OnStateEnter(Ref<Animator>, AnimatorStateInfo, int) override {
    _targetNormalizedTime = Random::Range(_min, _max);
  }

  void OnStateUpdate(Ref<Animator> animator, AnimatorStateInfo stateInfo, int) override {
    if (_maxCount >= 0 && _counter >= _maxCount) return;
    if (!_targetNormalizedTime || stateInfo.NormalizedTime <= *_targetNormalizedTime) return;

    if (_condition && !_condition->CanInvoke(animator)) {
      *_targetNormalizedTime += Random::Range(_min, _max);
      return;
    }
    animator->SetTrigger(AnimatorHash(_triggerName));
    _targetNormalizedTime.reset();
    ++_counter;
  }

  float _min = 1;  // in loops of the state
  float _max = 1;
  std::string _triggerName;
  int _maxCount = -1;  // in all its life; negative for no limit
  Shared<StateBehaviourCondition> _condition;

  std::optional<double> _targetNormalizedTime;
  int _counter = 0;

  FIELDS(StateBehaviour, _min, _max, _triggerName, _maxCount, _condition)
};

/// Draws one of `_range` values for a parameter. Those of a float are spread from 0 to 1.
class RandomAnimationStateBehaviour : public StateBehaviour {
  void OnStateEnter(Ref<Animator> animator, AnimatorStateInfo, int) override {
    const int hash = AnimatorHash(_parameterName);
    const int drawn = Random::Below(_range);
    switch (_parameterType) {
      case AnimatorParameterType::Float:
        return animator->SetFloat(hash, _range > 1 ? static_cast<float>(drawn) / static_cast<float>(_range - 1) : 0);
      case AnimatorParameterType::Int:
        return animator->SetInteger(hash, drawn);
      case AnimatorParameterType::Bool:
        return animator->SetBool(hash, drawn > 0);
      case AnimatorParameterType::Trigger:
        throw NotSupportedError();
    }
    throw NotImplementedError();
  }

  int _range = 0;
  std::string _parameterName;
  AnimatorParameterType _parameterType = AnimatorParameterType::Int;

  FIELDS(StateBehaviour, _range, _parameterName, _parameterType)
};

/// Clears triggers when its state is entered.
class ResetTriggerBehaviour : public StateBehaviour {
  void OnStateEnter(Ref<Animator> animator, AnimatorStateInfo, int) override {
    for (const std::string& name : _triggerNames) animator->ResetTrigger(AnimatorHash(name));
  }

  std::vector<std::string> _triggerNames;

  FIELDS(StateBehaviour, _triggerNames)
};

/// Sets triggers when its state is entered.
class SetTriggerBehaviour : public StateBehaviour {
  void OnStateEnter(Ref<Animator> animator, AnimatorStateInfo, int) override {
    for (const std::string& name : _triggerNames) animator->SetTrigger(AnimatorHash(name));
  }

  std::vector<std::string> _triggerNames;

  FIELDS(StateBehaviour, _triggerNames)
};

/// Keeps a flag on from the start of its state to the end.
class SetBooleanBehaviour : public StateBehaviour {
  void OnStateEnter(Ref<Animator> animator, AnimatorStateInfo, int) override {
    animator->SetBool(AnimatorHash(_parameterName), true);
  }
  void OnStateExit(Ref<Animator> animator, AnimatorStateInfo, int) override {
    animator->SetBool(AnimatorHash(_parameterName), false);
  }

  std::string _parameterName;

  FIELDS(StateBehaviour, _parameterName)
};

/// Gives a flag a value when its state is entered.
class SetBooleanOnStateEnterBehaviour : public StateBehaviour {
  void OnStateEnter(Ref<Animator> animator, AnimatorStateInfo, int) override {
    animator->SetBool(AnimatorHash(_parameterName), _booleanValueToSet);
  }

  std::string _parameterName;
  bool _booleanValueToSet = false;

  FIELDS(StateBehaviour, _parameterName, _booleanValueToSet)
};

REGISTER(StateBehaviourCondition)
REGISTER(IsNotSleepCondition)
REGISTER(ActionableStateBehaviour)
REGISTER(RandomAnimationStateBehaviour)
REGISTER(ResetTriggerBehaviour)
REGISTER(SetTriggerBehaviour)
REGISTER(SetBooleanBehaviour)
REGISTER(SetBooleanOnStateEnterBehaviour)

}  // namespace Corvane::World
