#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/states/StateMachineComponent.h"

// Helpers that choose a machine's next state. Where content names no machine, it is the one on the helper's object.

namespace Corvane::World {

class StateTransitionDataContainer;

ENUM(RemoteStateMachineBehaviourType, EnterNextState, EnterSpecificState, EnterFirstViableTransition);

/// Steps machines of the prop that this one is carried over, by their tag ids: a match lights each candle.
class RemoteStateMachineTransformerComponent : public PropTag, public IPotentialDropHandler {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {}

 private:
  void Step(Ref<StateMachineComponent> machine) const;

  RemoteStateMachineBehaviourType _tapBehaviourType = RemoteStateMachineBehaviourType::EnterNextState;
  std::string _targetStateName;  // of a state's object
  Shared<StateTransitionDataContainer> _transitionData;
  List<std::string> _targetStateMachineTagIds;

  FIELDS(PropTag, _tapBehaviourType, _targetStateName, _transitionData, _targetStateMachineTagIds)
};

/// Goes round groups of states, and enters the first state of a group that admits it.
class StateGroupTransformerComponent : public PropTag {
 public:
  class StateGroup : public Record {
   public:
    const ReadOnlyList<Ref<StateComponent>>& GetStates() const { return _states; }

   private:
    List<Ref<StateComponent>> _states;

    FIELDS(Record, _states)
  };

  void EnterNextStateGroup();
  /// It is the current group from now on, also when all its states refuse.
  void EnterStateGroup(int index);
  /// False without groups.
  bool TryGetNextStateGroupIndex(int& index) const;
  /// By the machine's state. Throws ArgumentError when that is in no group.
  int GetCurrentStateGroupIndex() const;

 protected:
  void OnPropInitialized(Shared<SavedProp>) override { _currentStateGroupIndex = GetCurrentStateGroupIndex(); }

 private:
  List<StateGroup> _stateGroups;
  Ref<StateMachineComponent> _stateMachineComponent;

  int _currentStateGroupIndex = 0;

  FIELDS(PropTag, _stateGroups, _stateMachineComponent)
};

/// Lets a new prop begin one state further each year, in a cycle of twelve.
class YearlyStateShifter : public Component {
 protected:
  void Created() override;

 private:
  static constexpr int YearsOfCycle = 12;

  int _startYear = GetCurrentYear();  // in which the first state comes first
  Ref<StateMachineComponent> _stateMachineComponent;

  static int GetCurrentYear();

  FIELDS(Component, _startYear, _stateMachineComponent)
};

/// Enters one of some states by chance, as a die does.
class StateMachineRandomHelper : public Component {
 public:
  void EnterRandomState();

 private:
  Ref<StateMachineComponent> _stateMachine;
  List<Ref<StateComponent>> _states;
  bool _avoidSameStateTwice = true;

  int _lastStateIndex = -1;

  FIELDS(Component, _stateMachine, _states, _avoidSameStateTwice)
};

}  // namespace Corvane::World
