#include "game/places/garage/CarWheelComponent.h"

#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/places/garage/CarPropComponent.h"

namespace Corvane::World {

void CarWheelComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(GetProp()->OnParentChanged.Add(this, &CarWheelComponent::OnParentChanged));
  UntilDespawn(_stateMachine->OnStateChanged.Add(this, &CarWheelComponent::OnStateChanged));
}

bool CarWheelComponent::IsInflated() const { return _stateMachine->IsCurrentState(_wheelInflatedState); }

void CarWheelComponent::ToggleInflation() { _stateMachine->EnterFirstViableTransition(); }

// A restored wheel is as it was saved: else every visit would pump it up.
void CarWheelComponent::OnParentChanged(Ref<PropParent> surface) {
  if (!surface || !surface->GetProp()->HasLoadedChildren()) return;
  _stateMachine->EnterState(StandsUprightOn(surface) ? _wheelPickupState : _wheelSideState);
}

bool CarWheelComponent::StandsUprightOn(Ref<PropParent> surface) const {
  const Ref<MapComponent> map = GetGameplaySession()->GetMap();
  return (map && surface == map->GetDragParent()) || _carWheelSurfaceTagIds.Contains(surface->GetTagId());
}

void CarWheelComponent::OnStateChanged(Ref<StateComponent>) {
  if (_carPropComponent) _carPropComponent->CheckCarWheels();
}

REGISTER(CarWheelComponent, &CarWheelComponent::ToggleInflation)

}  // namespace Corvane::World
