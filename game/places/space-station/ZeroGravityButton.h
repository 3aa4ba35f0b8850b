#pragma once

#include "game/Gameplay/reactions/PointerDownComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

class ZeroGravityComponent;

/// Switches the weight of its map off and on.
class ZeroGravityButton : public PointerDownComponent {
 public:
  void SetButtonPressed(bool isPressed, bool isInstant);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void HandlePointerDown(Shared<TouchEventData> touch) override;

 private:
  Ref<StateMachineComponent> _stateMachineComponent;
  StatePair _pressedStates;
  StatePair _unpressedStates;

  Ref<ZeroGravityComponent> _zeroGravityComponent;

  FIELDS(PointerDownComponent, _stateMachineComponent, _pressedStates, _unpressedStates)
};

}  // namespace Corvane::World
