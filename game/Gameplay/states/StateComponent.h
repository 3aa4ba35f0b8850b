#pragma once

#include "engine/scene/Component.h"
#include "engine/types/AuthoredEvent.h"
#include "game/Gameplay/states/StateTransitionData.h"

namespace Corvane::World {

class StateComponent;
class TimelineDirector;

ENUM(TimelineDirectorActionType, Play, Stop, Pause);

namespace StateManagement {

/// What a state does to a timeline when it is entered or left. Without a director, nothing.
class StateAction : public Record {
 public:
  void Invoke() const;
  Ref<TimelineDirector> GetTimelineDirector() const { return _timelineDirector; }

 private:
  Ref<TimelineDirector> _timelineDirector;
  TimelineDirectorActionType _actionType = TimelineDirectorActionType::Play;

  FIELDS(Record, _timelineDirector, _actionType)
};

namespace Conditions {

/// Whether a state may be entered.
class StateEntryCondition : public Record {
 public:
  virtual bool Evaluate(Ref<StateComponent> conditionHolderState) const = 0;

  FIELDS(Record)
};

}  // namespace Conditions

namespace TransitionConditions {

/// Whether a transition is the one for some data.
class StateTransitionCondition : public Record {
 public:
  virtual bool Evaluate(const StateTransitionData& data) const = 0;

  FIELDS(Record)
};

}  // namespace TransitionConditions
}  // namespace StateManagement

using StateManagement::Conditions::StateEntryCondition;
using StateManagement::TransitionConditions::StateTransitionCondition;

/// A way out of a state. Without a condition it takes all data.
class StateTransition : public Record {
 public:
  Ref<StateComponent> GetToState() const { return _toState; }
  Shared<StateTransitionCondition> GetCondition() const { return _condition; }

 private:
  Ref<StateComponent> _toState;
  Shared<StateTransitionCondition> _condition;

  FIELDS(Record, _toState, _condition)
};

/// One state of a prop's StateMachineComponent, on an object of its own whose name is the state's. In content it is
/// "PropState": the screens' base class has the same short name.
class StateComponent : public Component {
 public:
  /// Both come after the state's timeline and the calls that content sets, while the machine still tells the old state.
  Event<Ref<StateComponent>> OnEntered;
  Event<Ref<StateComponent>> OnExited;

  /// What is saved.
  const std::string& GetID() const { return _id; }

  const StateManagement::StateAction& GetEnterAction() const { return _enterAction; }
  bool CanEnter();
  /// Of the first transition that takes the data.
  bool TryGetTransition(const StateTransitionData& data, Ref<StateComponent>& destinationState) const;

  /// For the machine.
  void OnEnter();
  void OnExit();

 private:
  std::string _id;
  Shared<StateEntryCondition> _enterCondition;
  StateManagement::StateAction _enterAction;
  StateManagement::StateAction _exitAction;
  AuthoredEvent<Ref<StateComponent>> _onEntered;
  AuthoredEvent<Ref<StateComponent>> _onExited;
  List<StateTransition> _transitions;

  FIELDS(Component, _id, _enterCondition, _enterAction, _exitAction, _onEntered, _onExited, _transitions)
};

}  // namespace Corvane::World
