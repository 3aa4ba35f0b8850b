#include "game/Gameplay/doors/DoorSceneTransporterComponent.h"

#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/drops/PotentialDropTags.h"
#include "game/Gameplay/landing/Handles.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/presentation/InputManager.h"
#include "game/presentation/PresentationSystem.h"

namespace Corvane::World {

void DoorSceneTransporterComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(ManagerSystem::Instance()->GetInventoryManager()->OnInventoryChanged.Add(
      this, &DoorSceneTransporterComponent::TryEnableTransporter));
  TryEnableTransporter();
  UntilDespawn(GetGameEventBus()->OnMapInitCompleted.Add(this, &DoorSceneTransporterComponent::SpreadArrived));

  // Who leaves by another way takes nothing along.
  const Ref<InterSceneTransporterComponent> transporter = _interSceneTransporterComponent;
  transporter->SetSaveEnabled(false);

  const auto open = [this](const auto&...) { TryEnterState(_doorOpenedState); };
  const auto close = [this](const auto&...) { TryEnterState(_doorClosedState); };
  if (_potentialDropEvent) {
    UntilDespawn(_potentialDropEvent->OnPotentialDropStarted.Add(this, open));
    UntilDespawn(_potentialDropEvent->OnPotentialDropEnded.Add(this, close));
  }
  UntilDespawn(transporter->OnChildAdded.Add(this, open));
  UntilDespawn(transporter->OnChildRemoved.Add(this, close));
  UntilDespawn(transporter->OnChildLanded.Add(this, [this](const auto&) {
    if (_startTransportationOnPropLanded) LoadDestinationScene();
  }));

  for (Ref<TappableEventComponent> tappable : {_tappableEventComponent, _externalTappableEventComponent}) {
    if (tappable) UntilDespawn(tappable->OnTrigger.Add(this, &DoorSceneTransporterComponent::OnTapped));
  }
}

bool DoorSceneTransporterComponent::IsDestinationUnlocked() const {
  const Ref<PropCatalogEntry> destination = _interSceneTransporterComponent->GetDestinationMap();
  return GetGameplaySession()->GetInventoryManager()->GetItemStatus(destination).IsAvailable;
}

void DoorSceneTransporterComponent::TryEnableTransporter() {
  if (!_lockedDoorVisualRoot) return;

  const Ref<PropCatalogEntry> destination = _interSceneTransporterComponent->GetDestinationMap();
  const auto isPartlyOpen = [&] {
    return destination->IsLockedWithIapPack() &&
           IapUtils::GetSceneLockConfig(destination->GetUnlockingIapPack()->SuffixId) == LockConfig::Partial;
  };
  _lockedDoorVisualRoot->SetActive(!IsDestinationUnlocked() && !isPartlyOpen());
}

void DoorSceneTransporterComponent::StepAside(Ref<PropComponent> prop) {
  prop->GetTransform()->SetPosition(prop->GetTransform()->GetPosition() + Vector3(_arrivalOffset, 0, 0));
  _arrived.Add(prop);
}

// Only now is it known what is drawn before what.
void DoorSceneTransporterComponent::SpreadArrived() {
  constexpr float halfStep = 0.7f;  // so far from the door's middle somebody may have been let go
  const Ref<PropParent> ground = GetGameplaySession()->GetGroundSurface();
  const float door = GetTransform()->GetPosition().x;
  const auto isAside = [&](Vector3 place) { return std::abs(place.x - door) > std::abs(_arrivalOffset) - halfStep; };
  for (const Ref<PropComponent> prop : std::exchange(_arrived, {})) {
    if (!prop || prop->GetParentSurface() != ground) continue;
    SetDown(prop, ground, Vector3(FindFoot(prop), 0), /*animate=*/false, Mover::Game, isAside);
    GetGameplaySession()->RequestSortingOrderUpdate();  // for the next one, who would else be placed by the old order
  }
}

void DoorSceneTransporterComponent::TryEnterState(Ref<StateComponent> state) {
  if (_stateMachineComponent) _stateMachineComponent->EnterStateSafe(state, /*preventReenteringCurrentState=*/true);
}

void DoorSceneTransporterComponent::OnTapped() {
  TryEnterState(_doorOpenedState);
  LoadDestinationScene();
}

void DoorSceneTransporterComponent::LoadDestinationScene() {
  constexpr float zoom = 0.5f;
  constexpr float seconds = 0.75f;
  if (std::exchange(_didDestinationLoadingStart, true)) return;

  _interSceneTransporterComponent->SetSaveEnabled(IsEnabled());
  _onDestinationLoadingStarted.Raise();

  const Shared<GameplaySession> session = GetGameplaySession();
  const Ref<Camera> camera = session->GetWorldCamera();
  const float size = camera->GetOrthographicSize();
  const auto leave = WhileAlive(this, [this] {
    GetGameplaySession()->NotifyInterSceneTransportRequest(_interSceneTransporterComponent->GetDestinationMap());
  });
  const Ref<InputManager> input = PresentationSystem::Instance()->GetInputManager();
  session->GetTouchManager()->SetEnabled(false);
  input->SetInputEnabled(false);  // for the buttons over the place, and the back key
  session->GetWorldCameraAnimator()->PlayAnimation(
      camera->GetTransform()->GetPosition(), Vector2(GetTransform()->GetPosition()) + _cameraAnimationTargetOffset,
      size, size * zoom, seconds, [input, leave] {
        input->SetInputEnabled(true);  // whatever comes of it: a change of screens looks after its own
        leave();
      });
}

REGISTER(DoorSceneTransporterComponent, &DoorSceneTransporterComponent::LoadDestinationScene,
         &DoorSceneTransporterComponent::StepAside)

}  // namespace Corvane::World
