#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/touch/IInteractionTrigger.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class StateComponent;
class StateMachineComponent;

/// Lets content, and other tags, act on a hover.
class PotentialDropActionComponent : public PropTag, public IPotentialDropHandler {
 public:
  Event<Ref<RaycastSource>, Ref<RaycastTarget>> OnPotentialDropStarted;
  Event<Ref<RaycastSource>, Ref<RaycastTarget>> OnPotentialDropEnded;

  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 private:
  AuthoredEvent<Ref<RaycastSource>, Ref<RaycastTarget>> _onPotentialDropStarted;
  AuthoredEvent<Ref<RaycastSource>, Ref<RaycastTarget>> _onPotentialDropEnded;

  FIELDS(PropTag, _onPotentialDropStarted, _onPotentialDropEnded)
};

/// Fires once when a hover has lasted long enough.
class PotentialDropStayEvent : public PropTag, public IPotentialDropHandler, public IInteractionTrigger {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override { ResetStayState(); }
  void ResetStayState() { _targetPropComponent = nullptr; }

 protected:
  void OnDespawn() override { ResetStayState(); }
  void Update() override;

 private:
  float _stayTriggerTime = 1;  // seconds
  AuthoredEvent<> _onTrigger;

  Ref<PropComponent> _targetPropComponent;
  double _potentialDropStartTime = 0;

  FIELDS(PropTag, _stayTriggerTime, _onTrigger)
};

/// Puts a machine into one state during a hover and into another after it, the first of each list that can be entered.
class PotentialDropTransformer : public PropTag, public IPotentialDropHandler {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  bool Heeds(Ref<RaycastSource> source) const;
  void EnterEndedState();

  Shared<PropInteractionCondition> _condition;  // of this prop and the carried one
  Ref<StateMachineComponent> _stateMachineComponent;
  List<Ref<StateComponent>> _potentialDropStartedStates;
  List<Ref<StateComponent>> _potentialDropEndedStates;
  bool _preventReenteringCurrentState = false;
  float _potentialDropEndedDelay = 0;  // seconds; a new hover within them cancels the end
  bool _enabledInBuilderMode = false;

  SimpleTimer _potentialDropEndedTimer;

  FIELDS(PropTag, _condition, _stateMachineComponent, _potentialDropStartedStates, _potentialDropEndedStates,
         _preventReenteringCurrentState, _potentialDropEndedDelay, _enabledInBuilderMode)
};

}  // namespace Corvane::World
