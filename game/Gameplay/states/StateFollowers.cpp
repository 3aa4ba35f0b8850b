#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

// Helpers that follow a machine. Where content names none, it is the one on the helper's own object.

/// Its prop begins or ceases to give light when the state on its object is entered.
class LightingState : public Component {
 protected:
  void Enabled() override {
    _entered = NamedOrOwn(_stateComponent, *this)->OnEntered.Add(this, &LightingState::HandleEntered);
  }
  void Disabled() override { _entered = {}; }

 private:
  void HandleEntered(Ref<StateComponent>) {
    if (!_lightingBehaviour) _lightingBehaviour = GetComponentInParent<LightingBehaviour>();
    if (!_stateMachineComponent) _stateMachineComponent = GetComponentInParent<StateMachineComponent>();
    _lightingBehaviour->SetLightEmitterBehaviour(_stateMachineComponent, _lightingStateToSet);
  }

  Ref<StateComponent> _stateComponent;
  Ref<LightingBehaviour> _lightingBehaviour;  // left out, like the machine: the nearest at or above its object
  Ref<StateMachineComponent> _stateMachineComponent;
  bool _lightingStateToSet = false;

  Connection _entered;

  FIELDS(Component, _stateComponent, _lightingBehaviour, _stateMachineComponent, _lightingStateToSet)
};

/// Hides its prop's outline while the state on its object lasts. That object may be switched off before the state ends.
class OutlineHiddenState : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    const Ref<StateComponent> state = NamedOrOwn(_stateComponent, *this);
    UntilDespawn(state->OnEntered.Add(this, [this](Ref<StateComponent>) { GetProp()->SetOutlineHidden(true); }));
    UntilDespawn(state->OnExited.Add(this, [this](Ref<StateComponent>) { GetProp()->SetOutlineHidden(false); }));
  }

 private:
  Ref<StateComponent> _stateComponent;

  FIELDS(PropTag, _stateComponent)
};

/// When its object wakes, enters the current state again if that is one of a list, so that its timelines play anew.
class ReEnterStateWhenEnabledComponent : public Component {
 protected:
  void Enabled() override {
    const Ref<StateMachineComponent> machine = NamedOrOwn(_stateMachineComponent, *this);
    for (Ref<StateComponent> state : _statesToTryReEnter) {
      if (state && state == machine->GetCurrentState()) machine->EnterState(state, /*force=*/true);
    }
  }

 private:
  Ref<StateMachineComponent> _stateMachineComponent;
  List<Ref<StateComponent>> _statesToTryReEnter;

  FIELDS(Component, _stateMachineComponent, _statesToTryReEnter)
};

/// When its object wakes, enters the default state of the current pair.
class ReenterCurrentDefaultStateWhenEnabledComponent : public Component {
 protected:
  void Enabled() override { NamedOrOwn(_stateMachineComponent, *this)->ReEnterCurrentDefaultState(); }

 private:
  Ref<StateMachineComponent> _stateMachineComponent;

  FIELDS(Component, _stateMachineComponent)
};

/// Makes one state lead straight on to another.
class SwitchToTargetStateIfSourceStateEnteredComponent : public Component {
 protected:
  void Created() override {
    const Ref<StateMachineComponent> machine = NamedOrOwn(_stateMachineComponent, *this);
    _stateChanged = machine->OnStateChanged.Add(this, [this, machine](Ref<StateComponent> state) {
      if (state == _sourceState) machine->EnterState(_targetState);
    });
  }

 private:
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _sourceState;
  Ref<StateComponent> _targetState;

  Connection _stateChanged;

  FIELDS(Component, _stateMachineComponent, _sourceState, _targetState)
};

REGISTER(LightingState)
REGISTER(OutlineHiddenState)
REGISTER(ReEnterStateWhenEnabledComponent)
REGISTER(ReenterCurrentDefaultStateWhenEnabledComponent)
REGISTER(SwitchToTargetStateIfSourceStateEnteredComponent)

}  // namespace Corvane::World
