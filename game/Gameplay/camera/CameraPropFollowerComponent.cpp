/*
 * Draws the camera towards a prop, frame by frame. Being enabled is the switch: SetPropToFollow
 * turns Update on, and a pointer going down, a matching TryStopFollowingProp or a lost prop or
 * camera turns it off.
 */
#include "game/Gameplay/camera/CameraPropFollowerComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"

namespace Corvane::World {

void CameraPropFollowerComponent::OnInit(Shared<SavedProp>) {
  if (const Ref<PlayerTouchManager> touches = GetGameplaySession()->GetTouchManager())
    UntilDespawn(touches->OnPointerDown.Add(this, [this](const auto&...) { StopCameraFollow(); }));
  SetEnabled(false);
}

void CameraPropFollowerComponent::SetPropToFollow(Ref<PropComponent> prop, float xOffset) {
  if (GetGameplaySession()->IsMapLocked()) return;

  _propToFollow = prop;
  _followOffsetX = xOffset;
  SetEnabled(true);
}

void CameraPropFollowerComponent::TryStopFollowingProp(Ref<PropComponent> prop) {
  // When B has replaced A, a late stop for A must not end the following of B.
  if (prop == _propToFollow) StopCameraFollow();
}

void CameraPropFollowerComponent::StopCameraFollow() {
  _propToFollow = nullptr;
  SetEnabled(false);
}

void CameraPropFollowerComponent::Update() {
  // The camera goes before the place does.
  if (!_propToFollow || !GetGameplaySession()->GetWorldCamera()) return StopCameraFollow();

  const Shared<WorldCameraAnimator> camera = GetGameplaySession()->GetWorldCameraAnimator();
  const float target = _propToFollow->GetTransform()->GetPosition().x + _followOffsetX;
  // Takes a share of what is left, so the camera slows as it nears: with a gap of 10, sensitivity
  // 1 and a frame of 0.02 s it moves 0.2.
  camera->SetPositionX(Lerp(camera->GetCurrentPositionX(), target, Clock::GetDeltaTime() * _cameraFollowSensitivity));
}

REGISTER(CameraPropFollowerComponent)

}  // namespace Corvane::World
