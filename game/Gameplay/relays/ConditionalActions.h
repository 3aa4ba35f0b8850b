#pragma once

#include "game/Gameplay/props/PropTag.h"

// Relays: content calls Invoke, mostly with the other prop that takes part, and they decide whether the call goes on.

namespace Corvane::World {

class StateComponent;
class StateMachineComponent;

class ConditionalPropActionComponent : public PropTag {
 public:
  void Invoke(Ref<PropComponent> otherProp);

 private:
  Shared<PropInteractionCondition> _condition;
  AuthoredEvent<Ref<PropComponent>> _action;

  FIELDS(PropTag, _condition, _action)
};

class ConditionalPropActionWithElseComponent : public PropTag {
 public:
  void Invoke(Ref<PropComponent> otherProp);

 private:
  Shared<PropInteractionCondition> _condition;
  AuthoredEvent<Ref<PropComponent>> _actionIfConditionMet;
  AuthoredEvent<Ref<PropComponent>> _actionIfConditionNotMet;

  FIELDS(PropTag, _condition, _actionIfConditionMet, _actionIfConditionNotMet)
};

/// Enters a state unless that is the current one; without one, the next.
class ConditionalTransformerComponent : public PropTag {
 public:
  void Invoke(Ref<PropComponent> otherProp);

 private:
  Shared<PropInteractionCondition> _condition;
  Ref<StateMachineComponent> _stateMachine;
  Ref<StateComponent> _targetState;

  FIELDS(PropTag, _condition, _stateMachine, _targetState)
};

/// Goes on once in the prop's whole life. The record has room for one such tag a prop.
class RunOncePropActionComponent : public PropTag {
 public:
  void Invoke(Ref<PropComponent> otherProp);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  bool _runOnInit = false;  // with its own prop
  Shared<PropInteractionCondition> _condition;
  AuthoredEvent<Ref<PropComponent>> _action;

  bool _actionRan = false;

  FIELDS(PropTag, _runOnInit, _condition, _action)
};

}  // namespace Corvane::World
