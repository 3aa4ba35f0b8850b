#include "game/Gameplay/doors/DoorTransformerComponent.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/log/CvLog.h"

namespace Corvane::World {

void DoorTransformerComponent::OnPropInitialized(Shared<SavedProp>) {
  if (!_stateMachineComponent) _stateMachineComponent = RequireComponent<StateMachineComponent>();
  _isOpen = _stateMachineComponent->GetCurrentStateIndex() == _openedStateIndex;
}

void DoorTransformerComponent::OnPointerDown(Shared<TouchEventData>) {
  if (GameplaySession::UsePointerClickInteractionsOnly) return;

  _waitForClick = _isOpen;
  if (!std::exchange(_isOpen, true)) Advance("OpenDoor: ");
}

void DoorTransformerComponent::OnPointerClick(Shared<TouchEventData> touch) {
  if (GameplaySession::UsePointerClickInteractionsOnly) {
    if (!touch->IsDragging()) Advance("ToggleDoor: ");
  } else if (_waitForClick) {
    Advance("CloseDoor: ");
    _isOpen = false;
  }
}

void DoorTransformerComponent::Advance(const std::string& breadcrumb) {
  CvLog::Report.LeaveBreadcrumb(breadcrumb + GetProp()->GetId().ToString());
  _stateMachineComponent->TryEnterNextState();
}

REGISTER(DoorTransformerComponent)

}  // namespace Corvane::World
