#pragma once

#include "game/Gameplay/Tags/States/StateMachineComponent.h"

namespace Corvane::World {

/// The sound of a pen: its machine is in one state while lines arrive, and for a moment after a single dab, and else in
/// the other.
class ItemDrawerSoundStateController : public Component {
 public:
  void Initialize(Ref<PropComponent> prop);
  /// Asks for the sound until the end of the frame, or no longer.
  void SetDrawEnabled(bool isEnabled);

 protected:
  void LateUpdate() override;
  void Destroyed() override { _stateMachineComponent->LeaveProp(); }

 private:
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _drawState;
  Ref<StateComponent> _idleState;
  float _minDrawTime = 0.125f;  // seconds since it was last asked for

  float _drawTime = 0;
  bool _shouldPlay = false;

  FIELDS(Component, _stateMachineComponent, _drawState, _idleState, _minDrawTime)
};

}  // namespace Corvane::World
