/*
 * Blends the camera from its position at the call to an offset, along a curve, and switches itself
 * off at the end; a new call in the middle starts again from where the camera is then.
 */
#include "game/Gameplay/camera/CameraAdditiveAnimatorComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

void CameraAdditiveAnimatorComponent::PlayAnimation() {
  const Shared<WorldCameraAnimator> animator = GetGameplaySession()->GetWorldCameraAnimator();
  _startAdditivePositionY = animator->GetAdditivePositionY();
  _startPositionX = animator->GetCurrentPositionX();
  _timer = 0;
  SetEnabled(true);
}

void CameraAdditiveAnimatorComponent::Update() {
  // Tested before the time moves on, so the end is shown exactly, and a duration of 0 goes
  // straight there without a division.
  if (_timer >= _duration) {
    Show(1);
    return SetEnabled(false);
  }
  _timer += Clock::GetDeltaTime();
  Show(_animationCurve.Evaluate(_timer / _duration));
}

void CameraAdditiveAnimatorComponent::Show(float progress) const {
  const Shared<WorldCameraAnimator> animator = GetGameplaySession()->GetWorldCameraAnimator();
  animator->SetAdditiveYPosition(Lerp(_startAdditivePositionY, _additivePosition.y, progress));
  // With no x to add, the horizontal position is left to whatever else scrolls.
  if (_additivePosition.x != 0) animator->SetPositionX(_startPositionX + Lerp(0.0f, _additivePosition.x, progress));
}

REGISTER(CameraAdditiveAnimatorComponent, &CameraAdditiveAnimatorComponent::PlayAnimation)

}  // namespace Corvane::World
