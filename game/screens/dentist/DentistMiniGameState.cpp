/*
 * Sets up the dentist's mini-game on entry, fits the tray of tools to the view once the camera is
 * placed, and posts an analytics event on exit. The tool handler isn't stored, but fetched from
 * the tray's prop each time it is needed.
 */
#include "game/screens/dentist/DentistMiniGameState.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/analytics/events/CharacterEvents.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/screens/dentist/ToolHandler.h"

namespace Corvane::World {

void DentistMiniGameState::OnEnter(Shared<StateData> stateData) {
  MiniGameState::OnEnter(stateData);
  PlaceMouth();
  InitProp(_mouthProp);
  InitProp(_toolHandlerPropComponent);
  GetToolHandler()->UpdateLockState(GetPatientData()->IsMapUnlocked, GameVideoAdManager::AreVideoAdsEnabled());
  SetSortingOrder({GetPatient(), _mouthProp, _toolHandlerPropComponent});
}

/// The mouth with the teeth begins at the lowest point of the patient's own.
void DentistMiniGameState::PlaceMouth() const {
  const Ref<MeshRenderer> target = IsBaby() ? _miniCharacterMouthTarget : _bigCharacterMouthTarget;
  Vector3 place = target->GetTransform()->GetPosition();
  // Only the height comes from the mesh's bounds; x and z stay those of the target's transform.
  place.y = target->GetBounds().GetMin().y;
  _mouthProp->GetTransform()->SetPosition(place);
}

void DentistMiniGameState::OnCameraPlaced() {
  Vector3 place = _toolTrayTransform->GetPosition();
  // The orthographic size is half the height of the view, so this is its lower edge: a camera at y
  // 2 with size 5 puts the tray at -3.
  place.y = GetWorldCamera()->GetTransform()->GetPosition().y - GetWorldCamera()->GetOrthographicSize();
  _toolTrayTransform->SetPosition(place);
  // Comes last, so that the scroller is updated with the tray already in its new place.
  GetToolHandler()->UpdateScroller();
}

Ref<ToolHandler> DentistMiniGameState::GetToolHandler() const {
  return _toolHandlerPropComponent->GetTag<ToolHandler>();
}

void DentistMiniGameState::OnExit() {
  // Time, patient and tool usage are gathered before the base does its own exit work.
  Barrier([this] {
    const auto data = MakeShared<MinigameFinishData>(GetToolHandler()->GetToolUsageData());
    MinigameDentistFinish::Create(GetTimeInMiniGame(), GetPatientData()->PatientId, data).Post();
  });
  MiniGameState::OnExit();
}

REGISTER(DentistMiniGameState)

}  // namespace Corvane::World
