#pragma once

#include <functional>

#include "engine/core/Enum.h"
#include "engine/math/Curve.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// What of a transform a tween changes. `Position` and `Rotation` are those in the world, the latter in degrees.
ENUM(TweenType, Position, LocalPosition, Rotation, LocalScale, Custom);
ENUM(EaseType, Linear, EaseInQuad, EaseOutQuad, EaseInOutQuad);
FLAGS_ENUM(TweenConstraints, X = 1, Y = 2, Z = 4, All = 7);

/// How much of the way is done after the share `t` of the time.
float Ease(EaseType easeType, float t);

/// A short timed change, run by a TransformTweenerComponent. Times are in seconds.
class TweenBase {
 public:
  using Callback = std::function<void()>;

  TweenBase(float delay, float duration, Callback onComplete);
  virtual ~TweenBase() = default;

  float GetDuration() const { return _duration; }
  /// Since its start, the delay included.
  float GetTime() const { return _time; }
  /// From its start until it is finished or stopped.
  bool IsPlaying() const { return _isPlaying; }
  bool IsFinished() const { return _isFinished; }

 protected:
  /// Changes the value of a channel for the share `t` of the duration. That of the custom channel means nothing.
  virtual void SetTweenState(TweenType type, Vector3& value, float t) = 0;

 private:
  friend class TransformTweenerComponent;

  void Step(float deltaTime);

  float _delay;
  float _duration;
  Callback _onComplete;
  float _time = 0;
  bool _isPlaying = false;
  bool _isFinished = false;
};

/// Takes some axes of a channel from one value to another.
class TweenVector3 : public TweenBase {
 public:
  /// For each axis, how much of the way is done after a share of the time.
  using Progress = std::function<Vector3(float t)>;

  TweenVector3(Vector3 start, Vector3 end, float delay, float duration, Progress progress, TweenConstraints constraint,
               Callback onComplete);

 protected:
  void SetTweenState(TweenType type, Vector3& value, float t) override;

 private:
  Vector3 _start;
  Vector3 _end;
  Progress _progress;
  TweenConstraints _constraint;
};

/// Scales a prop, and moves it so that its foot stays where it is. It runs on `LocalScale` and `LocalPosition` at once;
/// the move answers the scale of the frame before.
class TweenGroundPinnedScale : public TweenBase {
 public:
  TweenGroundPinnedScale(Vector3 startScale, Vector3 endScale, float unscaledLocalGroundY, float delay, float duration,
                         Curve curve, Callback onComplete);

 protected:
  void SetTweenState(TweenType type, Vector3& value, float t) override;

 private:
  Vector3 _startScale;
  Vector3 _endScale;
  float _unscaledLocalGroundY;
  Curve _curve;
  float _lastScaleY;
  float _answeredScaleY;
};

/// Adds a curve to the height, on top of whatever else moves it: a bounce.
class TweenVector3YCurveAdditive : public TweenBase {
 public:
  TweenVector3YCurveAdditive(float delay, float duration, Curve curve, float intensity, Callback onComplete = nullptr);

 protected:
  void SetTweenState(TweenType type, Vector3& value, float t) override;

 private:
  Curve _curve;
  float _intensity;
  float _lastY = 0;
};

/// For the custom channel: calls a function with the share of the time that has passed.
class CustomTween : public TweenBase {
 public:
  CustomTween(float delay, float duration, std::function<void(float t)> apply, Callback onComplete = nullptr)
      : TweenBase(delay, duration, std::move(onComplete)), _apply(std::move(apply)) {}

 protected:
  void SetTweenState(TweenType, Vector3&, float t) override { _apply(t); }

 private:
  std::function<void(float)> _apply;
};

}  // namespace Corvane::World
