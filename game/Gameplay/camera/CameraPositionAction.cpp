/*
 * Compares the view with an area once a frame and tells Trigger when the view gets wholly past the
 * chosen side or comes back. _internalState holds the last answer told.
 */
#include "game/Gameplay/camera/CameraPositionAction.h"

#include "engine/graphics/Camera.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

void CameraPositionAction::UpdateFromCameraPosition(bool forceTrigger) {
  const Ref<Camera> camera = GetGameplaySession() ? GetGameplaySession()->GetWorldCamera() : nullptr;
  if (!camera) return;

  const float middle = camera->GetTransform()->GetPosition().x;
  const float halfWidth = camera->GetViewSize().x / 2;
  const Bounds area = _triggerArea->GetBounds();
  // Touching edges count as beside. For Right, a camera at 10 with a half width of 4 is beside an
  // area that starts at 14.
  const bool isBeside = _triggerSide == TriggerSide::Right ? middle + halfWidth <= area.GetMin().x
                                                           : middle - halfWidth >= area.GetMax().x;
  // The state starts as false, so without force a first answer of false would go untold.
  if (forceTrigger || isBeside != _internalState) TriggerInternal(isBeside);
}

void CameraPositionAction::TriggerInternal(bool enable) {
  _internalState = enable;
  Trigger(enable);
}

void CameraPositionAction::OnPropInitialized(Shared<SavedProp>) { UpdateFromCameraPosition(true); }

void CameraPositionAction::ResetOn(EnableChangeBehaviour change) {
  if (_enableChangeBehaviour == change && IsEnabled() != _internalState) TriggerInternal(false);
}

REGISTER(CameraPositionAction)
REGISTER(CameraPositionEvent)

}  // namespace Corvane::World
