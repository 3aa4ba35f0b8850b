#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CarPropComponent;
class StateComponent;
class StateMachineComponent;

/// A wheel lies on its side until it is lifted or fitted to a car. There it can be flat, and the car leans on it.
class CarWheelComponent : public PropTag {
 public:
  bool IsInflated() const;
  /// By the first way out of its present state, which content draws.
  void ToggleInflation();
  void OnWheelAddedToCar(Ref<CarPropComponent> car) { _carPropComponent = car; }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  void OnParentChanged(Ref<PropParent> surface);
  bool StandsUprightOn(Ref<PropParent> surface) const;
  void OnStateChanged(Ref<StateComponent> state);

  Ref<StateMachineComponent> _stateMachine;
  Ref<StateComponent> _wheelSideState;
  Ref<StateComponent> _wheelDeflatedState;
  Ref<StateComponent> _wheelInflatedState;
  Ref<StateComponent> _wheelPickupState;     // lifted or just fitted; may be a pair with the inflated one
  List<std::string> _carWheelSurfaceTagIds;  // of hubs and hooks

  Ref<CarPropComponent> _carPropComponent;  // to which it was fitted last

  FIELDS(PropTag, _stateMachine, _wheelSideState, _wheelDeflatedState, _wheelInflatedState, _wheelPickupState,
         _carWheelSurfaceTagIds)
};

}  // namespace Corvane::World
