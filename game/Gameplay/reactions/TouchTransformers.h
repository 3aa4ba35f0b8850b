#pragma once

#include "game/Gameplay/reactions/PointerDownComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"

// Tags that step a state machine when a finger does something. Where content names no machine, it is the one on the
// tag's own object.

namespace Corvane::World {

class StateTransitionDataContainer;

/// A tap enters the next state.
class TappableTransformerComponent : public TappableComponent {
 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  Ref<StateMachineComponent> _stateMachineComponent;

  FIELDS(TappableComponent, _stateMachineComponent)
};

/// A press enters a state, or the next one.
class PointerDownTransformerComponent : public PointerDownComponent {
 protected:
  void HandlePointerDown(Shared<TouchEventData> touch) override;

 private:
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _stateToEnter;
  bool _force = false;

  FIELDS(PointerDownComponent, _stateMachineComponent, _stateToEnter, _force)
};

ENUM(TapBehaviourType, EnterNextState, EnterSpecificState, EnterFirstViableTransition, EnterPreviousState);

/// A tap steps the machines of other props, by their tag ids: a light switch.
class RemoteTappableTransformerComponent : public TappableComponent {
 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  bool TryStep(Ref<StateMachineComponent> machine) const;

  AuthoredEvent<> _onTapped;
  AuthoredEvent<> _onAnyTransitionTriggered;
  TapBehaviourType _tapBehaviourType = TapBehaviourType::EnterNextState;
  std::string _targetStateName;  // of a state's object
  Shared<StateTransitionDataContainer> _transitionData;
  List<std::string> _targetStateMachineTagIds;

  FIELDS(TappableComponent, _onTapped, _onAnyTransitionTriggered, _tapBehaviourType, _targetStateName, _transitionData,
         _targetStateMachineTagIds)
};

/// The states for landing on certain surfaces.
class ParentTagIdSpecificStates : public Record {
 public:
  List<std::string> _parentTagIds;
  List<Ref<StateComponent>> _stateComponents;

  FIELDS(Record, _parentTagIds, _stateComponents)
};

/// Enters the first state of a list that admits it when the prop is lifted, let go, or gets another surface. That is
/// also so when it is lifted, before the states of the lifting.
class DragDropTransformerComponent : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  using States = List<Ref<StateComponent>>;

  void OnDragBegan() { Enter(_dragStartedStates); }
  void OnDragEnded() { Enter(_dragEndedStates); }
  void OnPropParentChanged(Ref<PropParent> propParent);
  void Enter(const States& states);

  Shared<PropInteractionCondition> _condition;
  Ref<StateMachineComponent> _stateMachineComponent;
  States _dragStartedStates;
  States _dragEndedStates;
  States _propLandedStates;
  List<ParentTagIdSpecificStates> _parentSpecificLandedStates;
  bool _preventReenteringCurrentState = false;

  FIELDS(PropTag, _condition, _stateMachineComponent, _dragStartedStates, _dragEndedStates, _propLandedStates,
         _parentSpecificLandedStates, _preventReenteringCurrentState)
};

}  // namespace Corvane::World
