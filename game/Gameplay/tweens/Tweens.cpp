/*
 * Step moves a tween's clock and marks its end; SetTweenState turns the share of time into a
 * change of the channel's value. That value passes from tween to tween: TweenVector3 sets its axes
 * outright, while TweenVector3YCurveAdditive and the move of TweenGroundPinnedScale add the
 * difference since their last call.
 */
#include "game/Gameplay/tweens/Tweens.h"

#include <limits>

#include "engine/math/Math.h"

namespace Corvane::World {

float Ease(EaseType easeType, float t) {
  switch (easeType) {
    case EaseType::EaseInQuad:
      return t * t;
    case EaseType::EaseOutQuad:
      return t * (2 - t);
    case EaseType::EaseInOutQuad:
      // Two parabolas that meet at a half: 0.25 gives 0.125 and 0.75 gives 0.875.
      return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    default:
      return t;
  }
}

// The duration is a divisor later, so zero or less becomes the smallest positive normal float.
TweenBase::TweenBase(float delay, float duration, Callback onComplete)
    : _delay(delay),
      _duration(std::max(duration, std::numeric_limits<float>::min())),
      _onComplete(std::move(onComplete)) {}

void TweenBase::Step(float deltaTime) {
  if (!_isPlaying) return;
  _time += deltaTime;
  if (_time - _delay <= _duration) return;

  _time = _delay + _duration;
  _isPlaying = false;
  _isFinished = true;
}

TweenVector3::TweenVector3(Vector3 start, Vector3 end, float delay, float duration, Progress progress,
                           TweenConstraints constraint, Callback onComplete)
    : TweenBase(delay, duration, std::move(onComplete)),
      _start(start),
      _end(end),
      _progress(std::move(progress)),
      _constraint(constraint) {}

void TweenVector3::SetTweenState(TweenType, Vector3& value, float t) {
  const Vector3 done = _progress(t);
  for (int axis = 0; axis < 3; ++axis) {
    if (!HasFlag(_constraint, static_cast<TweenConstraints>(1 << axis))) continue;
    // Unclamped, so a curve's 1.2 takes an axis going from 0 to 10 on to 12; at 1 the end is taken
    // as it is, without rounding.
    value[axis] = done[axis] == 1 ? _end[axis] : LerpUnclamped(_start[axis], _end[axis], done[axis]);
  }
}

TweenGroundPinnedScale::TweenGroundPinnedScale(Vector3 startScale, Vector3 endScale, float unscaledLocalGroundY,
                                               float delay, float duration, Curve curve, Callback onComplete)
    : TweenBase(delay, duration, std::move(onComplete)),
      _startScale(startScale),
      _endScale(endScale),
      _unscaledLocalGroundY(unscaledLocalGroundY),
      _curve(std::move(curve)),
      _lastScaleY(startScale.y),
      _answeredScaleY(startScale.y) {}

void TweenGroundPinnedScale::SetTweenState(TweenType type, Vector3& value, float t) {
  if (type == TweenType::LocalScale) {
    const float done = _curve.Evaluate(t);
    value = done >= 1 ? _endScale : Lerp(_startScale, _endScale, done);
    _lastScaleY = value.y;
  } else if (type == TweenType::LocalPosition) {
    // The foot lies at scale times ground height from the position. From scale 1 to 1.5 with the
    // ground at -2 it would sink by 1, so the position rises by 1.
    value.y -= (_lastScaleY - _answeredScaleY) * _unscaledLocalGroundY;
    _answeredScaleY = _lastScaleY;
  }
}

TweenVector3YCurveAdditive::TweenVector3YCurveAdditive(float delay, float duration, Curve curve, float intensity,
                                                       Callback onComplete)
    : TweenBase(delay, duration, std::move(onComplete)), _curve(std::move(curve)), _intensity(intensity) {}

void TweenVector3YCurveAdditive::SetTweenState(TweenType, Vector3& value, float t) {
  const float y = _curve.Evaluate(t) * _intensity;
  // Adds only the change, as the value already holds the earlier part: curve heights of 3 and then
  // 5 add 3 and then 2.
  value.y += y - std::exchange(_lastY, y);
}

}  // namespace Corvane::World
