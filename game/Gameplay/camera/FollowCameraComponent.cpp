/*
 * Shifts a prop sideways in LateUpdate by a share of the camera's distance from the prop's
 * starting x, and leaves its y and z alone.
 */
#include "game/Gameplay/camera/FollowCameraComponent.h"

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

void FollowCameraComponent::SyncWithCamera() {
  const Ref<Camera> camera = GetGameplaySession() ? GetGameplaySession()->GetWorldCamera() : nullptr;
  if (!camera) return;

  Vector3 position = GetTransform()->GetPosition();
  // Starting at 2 with a factor of 0.25, a camera at 10 puts it at 4.
  position.x = LerpUnclamped(_startingPositionX, camera->GetTransform()->GetPosition().x, _followFactor);
  GetTransform()->SetPosition(position);
}

void FollowCameraComponent::LateUpdate() {
  if (_followingActive) SyncWithCamera();
}

REGISTER(FollowCameraComponent, &FollowCameraComponent::SetFollowActive)

}  // namespace Corvane::World
