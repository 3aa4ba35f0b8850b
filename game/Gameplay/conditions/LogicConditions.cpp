// Conditions that combine others, or ask nothing of the props.

#include "engine/math/Random.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/util/LogicalOperatorType.h"

namespace Corvane::World {

/// All of its members, or any of them. Without members it passes either way.
class LogicalOperatorCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override {
    return EvaluateInOrder(_conditions, _logicalOperatorType, [&](const Shared<PropInteractionCondition>& member) {
      // An empty entry counts as a failed member: it sinks an `And` and adds nothing to an `Or`.
      // `Passes` treats a missing condition the other way.
      return member && member->CanInvoke(thisProp, otherProp);
    });
  }

  List<Shared<PropInteractionCondition>> _conditions;
  LogicalOperatorType _logicalOperatorType = LogicalOperatorType::And;

  FIELDS(PropInteractionCondition, _conditions, _logicalOperatorType)
};

class NegateCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override {
    // A missing condition fails here too, rather than being turned into a pass. The whole answer
    // is negated, special cases included: a condition that checks only the other prop passes
    // without one, so its negation then fails.
    return _condition && !_condition->CanInvoke(thisProp, otherProp);
  }

  Shared<PropInteractionCondition> _condition;

  FIELDS(PropInteractionCondition, _condition)
};

/// Never passes in the game, whatever the developer's keys are doing.
class IsLevelEditorActiveCondition : public AlwaysFalseCondition {
  FIELDS(AlwaysFalseCondition)
};

// Asks the session of this prop, which must therefore be set; the other prop is ignored.
class IsBuilderModeActiveCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent>) const override {
    return thisProp->GetGameplaySession()->IsBuilderModeActive();
  }

  FIELDS(PropInteractionCondition)
};

class RandomChanceCondition : public PropInteractionCondition {
  // Draws anew on each call, so asking twice about the same props can give two answers. The
  // comparison is strict: with a chance of 0.25, a draw of 0.2 passes and one of exactly 0.25
  // fails.
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent>) const override { return Random::Value() < _chance; }

  float _chance = 1;  // 0 to 1

  FIELDS(PropInteractionCondition, _chance)
};

/// That very state: the other one of its pair doesn't count.
class IsStateMachineInState : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent>) const override {
    // Both references must be set. Without the check on the state, an unset one would equal the
    // current state of a machine that is in none.
    return _stateMachineComponent && _stateComponent && _stateMachineComponent->GetCurrentState() == _stateComponent;
  }

  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _stateComponent;

  FIELDS(PropInteractionCondition, _stateMachineComponent, _stateComponent)
};

class TimelineDirectorStateCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent>) const override {
    // Without a director it fails, even when the state asked for is `Stopped`.
    return _timelineDirector && _timelineDirector->GetPlayer()->GetState() == _playbackState;
  }

  Ref<TimelineDirector> _timelineDirector;
  GraphPlaybackState _playbackState = GraphPlaybackState::Stopped;

  FIELDS(PropInteractionCondition, _timelineDirector, _playbackState)
};

// `AlwaysFalseCondition` is declared in InteractionCondition.h and registered here with the rest.
REGISTER(LogicalOperatorCondition)
REGISTER(NegateCondition)
REGISTER(AlwaysFalseCondition)
REGISTER(IsLevelEditorActiveCondition)
REGISTER(IsBuilderModeActiveCondition)
REGISTER(RandomChanceCondition)
REGISTER(IsStateMachineInState)
REGISTER(TimelineDirectorStateCondition)

}  // namespace Corvane::World
