#include "game/places/space-station/ZeroGravityButton.h"

#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/places/space-station/ZeroGravityComponent.h"

namespace Corvane::World {

void ZeroGravityButton::OnInit(Shared<SavedProp>) {
  _zeroGravityComponent = GetGameplaySession()->GetMap()->GetProp()->GetTag<ZeroGravityComponent>();
  if (!_zeroGravityComponent) {
    throw InvalidOperationError(
        "ZeroGravityComponent not found! - ZeroGravityButton requires that map contains a ZeroGravityComponent tag.");
  }
  _zeroGravityComponent->SetZeroGravityButton(this);
}

void ZeroGravityButton::HandlePointerDown(Shared<TouchEventData>) {
  _zeroGravityComponent->OnZeroGravityButtonPressed();
  SetButtonPressed(_zeroGravityComponent->IsZeroGravityEnabled(), /*isInstant=*/false);
}

void ZeroGravityButton::SetButtonPressed(bool isPressed, bool isInstant) {
  const StatePair& states = isPressed ? _pressedStates : _unpressedStates;
  _stateMachineComponent->EnterStateSafe(isInstant ? states.GetDefaultOrNormal() : states.GetState(),
                                         /*preventReenteringCurrentState=*/true);
}

REGISTER(ZeroGravityButton)

}  // namespace Corvane::World
