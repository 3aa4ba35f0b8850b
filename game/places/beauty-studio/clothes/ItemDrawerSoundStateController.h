#pragma once

#include "game/Gameplay/painting/StrokeSound.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

/// The sound of a pen: the states of a machine play it, and its end.
class ItemDrawerSoundStateController : public StrokeSound {
 public:
  void Initialize(Ref<PropComponent> prop);

 protected:
  void Play() override;
  void Stop() override;
  void Destroyed() override { _stateMachineComponent->LeaveProp(); }

 private:
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _drawState;
  Ref<StateComponent> _idleState;

  FIELDS(StrokeSound, _stateMachineComponent, _drawState, _idleState)
};

}  // namespace Corvane::World
