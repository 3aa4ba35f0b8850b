#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

class StateMachineComponent;

/// A plain door: a finger that goes down opens it, and the next tap shuts it. Where only clicks count, each toggles it.
class DoorTransformerComponent : public PropTag, public ITouchHandler {
 public:
  bool IsSilentInBuilder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnPointerClick(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData>) override { _waitForClick = _isOpen; }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void Advance(const std::string& breadcrumb);

  Ref<StateMachineComponent> _stateMachineComponent;  // left out: the one on its object
  int _openedStateIndex = 1;

  bool _isOpen = false;
  bool _waitForClick = false;

  FIELDS(PropTag, _stateMachineComponent, _openedStateIndex)
};

}  // namespace Corvane::World
