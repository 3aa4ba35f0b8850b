/*
 * Places the camera at once or moves and zooms it over time; both ways end in SetPosition, which
 * clamps x and adds the extra height. At most one animation is held, and OnUpdate advances it. Its
 * heights are stored without the extra one, which can therefore change during a move.
 */
#include "game/Gameplay/camera/WorldCameraAnimator.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"

namespace Corvane::World {

void WorldCameraAnimator::PlayAnimation(Vector2 startPosition, Vector2 endPosition, float startOrthographicSize,
                                        float endOrthographicSize, float duration, Action onComplete) {
  // Whoever waits for the end of a move that this one replaces, such as a door, would wait for ever.
  if (_animation) {
    const Action onReplaced = std::move(_animation->OnComplete);
    // Cleared before the action runs, which thus finds IsAnimating false.
    _animation.reset();
    if (onReplaced) onReplaced();
  }
  // Callers pass heights with the extra one included: 5 with 2 added is stored as 3, and
  // SetPosition puts the 2 back.
  const Vector2 added(0, _additivePositionY);
  _animation =
      Animation{startPosition - added, endPosition - added, startOrthographicSize, endOrthographicSize, duration,
                std::move(onComplete)};
}

void WorldCameraAnimator::PlayHorizontalAnimation(Vector2 startPosition, Vector2 endPosition, float duration,
                                                  Action onComplete) {
  const float size = _worldCamera->GetOrthographicSize();
  PlayAnimation(startPosition, endPosition, size, size, duration, std::move(onComplete));
  // From here on OnUpdate takes the height from the baseline at each x and ignores both y values.
  _animation->IsOnlyHorizontal = true;
}

void WorldCameraAnimator::OnUpdate() {
  if (!_animation) return;

  Animation& animation = *_animation;
  animation.Time += Clock::GetDeltaTime();
  // Without a duration the first update finishes the move, and nothing is divided by zero.
  const float progress = animation.Duration > 0 ? animation.Time / animation.Duration : 1;
  const CameraConfig& config = ApplicationConfig::Instance()->GetGameplayConfig()->GetCameraConfig();
  _worldCamera->SetOrthographicSize(
      Lerp(animation.StartSize, animation.EndSize, config.GetOrthographicSizeAnimationCurve().Evaluate(progress)));

  const Vector2 position = Lerp(animation.Start, animation.End, config.GetPositionAnimationCurve().Evaluate(progress));
  SetPosition(position.x, animation.IsOnlyHorizontal ? _cameraDrag->GetBaselinePositionY(position.x) : position.y);
  if (progress < 1) return;

  const Action onComplete = std::move(animation.OnComplete);
  // Cleared before the call, or an animation that the action starts would be wiped out with this
  // one.
  _animation.reset();
  if (onComplete) onComplete();
}

float WorldCameraAnimator::GetCurrentPositionX() const { return _worldCamera->GetTransform()->GetPosition().x; }

Vector2 WorldCameraAnimator::GetCurrentBaselinePosition() const {
  const float x = _worldCamera->GetTransform()->GetLocalPosition().x;
  return {x, _cameraDrag->GetBaselinePositionY(x)};
}

void WorldCameraAnimator::SetPositionX(float x) { SetPosition(x, _cameraDrag->GetBaselinePositionY(x)); }

void WorldCameraAnimator::SetPosition(float x, float y) {
  const Ref<Transform> camera = _worldCamera->GetTransform();
  camera->SetLocalPosition(
      {_cameraDrag->ClampPositionX(x, false), y + _additivePositionY, camera->GetLocalPosition().z});
}

void WorldCameraAnimator::SetAdditiveYPosition(float y) {
  _additivePositionY = y;
  // Returns to the baseline at the present x, so a height that was chosen freely through
  // SetPosition isn't kept.
  SetPositionX(GetCurrentBaselinePosition().x);
}

}  // namespace Corvane::World
