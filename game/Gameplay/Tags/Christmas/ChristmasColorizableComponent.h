#pragma once

#include "game/Gameplay/Tags/States/StateMachineComponent.h"

namespace Corvane::World {

/// A plain wooden toy, which can be coloured once.
class ChristmasColorizableComponent : public PropTag {
 public:
  void Colorize() {
    if (_coloredState && !_stateMachine->IsCurrentState(_coloredState)) _stateMachine->EnterState(_coloredState);
  }

 private:
  Ref<StateMachineComponent> _stateMachine;
  Ref<StateComponent> _coloredState;

  FIELDS(PropTag, _stateMachine, _coloredState)
};

}  // namespace Corvane::World
