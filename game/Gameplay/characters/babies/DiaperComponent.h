#pragma once

#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

/// A nappy that lies about, clean or stinky.
class DiaperComponent : public PropTag {
 public:
  bool IsStinky() const { return _isStinky; }
  void SetStinky(bool isStinky, bool animate);

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Enabled() override;

 private:
  void ApplyStinkyToStateMachine(bool isStinky, bool animate, bool force);

  Ref<StateMachineComponent> _stinkStateMachine;
  StatePair _cleanStatePair;
  StatePair _stinkyStatePair;

  bool _isStinky = false;

  FIELDS(PropTag, _stinkStateMachine, _cleanStatePair, _stinkyStatePair)
};

}  // namespace Corvane::World
