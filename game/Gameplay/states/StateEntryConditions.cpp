// What can keep a machine out of a state.

#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/ChildCountConditionUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/util/LogicalOperatorType.h"

namespace Corvane::World::StateManagement::Conditions {

// A state that has this can be reached only by a forced entry, such as restoring a saved prop.
// Stepping through the list passes it by.
class AlwaysFalseStateCondition : public StateEntryCondition {
  bool Evaluate(Ref<StateComponent>) const override { return false; }

  FIELDS(StateEntryCondition)
};

/// Keeps a state from being entered while its pair is the current one.
class IsNotThisStateCondition : public StateEntryCondition {
  bool Evaluate(Ref<StateComponent> conditionHolderState) const override {
    // Both states of the current pair count as current, so the condition refuses either. Without a
    // machine it refuses too. Before the first entry the pair is empty, and any state is admitted.
    return _stateMachineComponent && !_stateMachineComponent->IsCurrentState(conditionHolderState);
  }

  Ref<StateMachineComponent> _stateMachineComponent;

  FIELDS(StateEntryCondition, _stateMachineComponent)
};

class ChildCountCondition : public StateEntryCondition {
  bool Evaluate(Ref<StateComponent>) const override {
    // Asked anew at each attempt, so the same state can be refused now and admitted once the
    // children on the surface have changed.
    return ChildCountConditionUtils::Evaluate(_propParent, _targetChildCount, _mode);
  }

  Ref<PropParent> _propParent;
  ChildCountConditionUtils::Mode _mode = ChildCountConditionUtils::Mode::NoChildren;
  int _targetChildCount = 0;

  FIELDS(StateEntryCondition, _propParent, _mode, _targetChildCount)
};

class LogicalOperatorCondition : public StateEntryCondition {
  bool Evaluate(Ref<StateComponent> conditionHolderState) const override {
    // Every member that is asked gets the same holder, so an IsNotThisStateCondition in the list
    // judges the state being entered. Members may be operators themselves, which allows nesting.
    return EvaluateBackwards(_conditions, _logicalOperatorType,
                             [&](const auto& member) { return member->Evaluate(conditionHolderState); });
  }

  List<Shared<StateEntryCondition>> _conditions;
  LogicalOperatorType _logicalOperatorType = LogicalOperatorType::And;

  FIELDS(StateEntryCondition, _conditions, _logicalOperatorType)
};

REGISTER(AlwaysFalseStateCondition)
REGISTER(IsNotThisStateCondition)
REGISTER(ChildCountCondition)
REGISTER(LogicalOperatorCondition)

}  // namespace Corvane::World::StateManagement::Conditions
