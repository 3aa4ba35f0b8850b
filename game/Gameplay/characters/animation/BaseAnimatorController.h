#pragma once

#include "engine/animation/Animator.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Base of the typed faces of animators. Code drives an animator through one of these, and never by a name as text.
class BaseAnimatorController : public Component {
 public:
  Ref<Animator> GetAnimator() const { return _animator; }

 protected:
  BaseAnimatorController() = default;

 private:
  Ref<Animator> _animator;

  FIELDS(Component, _animator)
};

}  // namespace Corvane::World

// A controller has a table of its parameters, TABLE(TRIGGER, VALUE), with rows TRIGGER(Sit) and VALUE(Speed, float,
// Float). ANIMATOR_PARAMETERS(TABLE) in its public part gives it, of these two:
//
//   SitParameterHash, ResetSitTrigger(), SetSitTrigger(resetOtherTriggers = true)
//   SpeedParameterHash, GetSpeed(), SetSpeed(value)
//   ResetAllTriggers()
#define ANIMATOR_PARAMETERS(TABLE)                        \
  TABLE(ANIMATOR_TRIGGER_MEMBERS, ANIMATOR_VALUE_MEMBERS) \
  void ResetAllTriggers() { TABLE(ANIMATOR_TRIGGER_RESET, ANIMATOR_NO_RESET) }

#define ANIMATOR_TRIGGER_MEMBERS(Name)                                              \
  static constexpr int Name##ParameterHash = ::Engine::AnimatorHash(#Name);         \
  void Reset##Name##Trigger() { GetAnimator()->ResetTrigger(Name##ParameterHash); } \
  void Set##Name##Trigger(bool resetOtherTriggers = true) {                         \
    if (resetOtherTriggers) ResetAllTriggers();                                     \
    GetAnimator()->SetTrigger(Name##ParameterHash);                                 \
  }

#define ANIMATOR_VALUE_MEMBERS(Name, Value, Kind)                                   \
  static constexpr int Name##ParameterHash = ::Engine::AnimatorHash(#Name);         \
  Value Get##Name() const { return GetAnimator()->Get##Kind(Name##ParameterHash); } \
  void Set##Name(Value value) { GetAnimator()->Set##Kind(Name##ParameterHash, value); }

#define ANIMATOR_TRIGGER_RESET(Name) Reset##Name##Trigger();
#define ANIMATOR_NO_RESET(Name, Value, Kind)
