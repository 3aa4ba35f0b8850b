/*
 * Steps the running tweens by the frame's time, then takes the channels in turn: a channel is
 * read, passed through its tweens from newest to oldest, and written back if one of them was past
 * its delay. Finished tweens leave the list before their callbacks run. The overloads that take a
 * type and values build a TweenVector3 and end in the one that takes a ready tween, which alone
 * adds to the list and enables the component.
 */
#include "game/Gameplay/tweens/TransformTweenerComponent.h"

#include <bit>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Corvane::World {

Shared<TweenBase> TransformTweenerComponent::StartTween(TweenType type, Vector3 endValue, float delay, float duration,
                                                        EaseType easeType, TweenConstraints constraint,
                                                        Callback onComplete) {
  const auto progress = [easeType](float t) { return Vector3(Ease(easeType, t)); };
  // The start is read at this call, not when the delay ends: a tween that waits for another still
  // sets out from the value the channel has now.
  return StartTween({type},
                    MakeShared<TweenVector3>(Read(type), endValue, delay, duration, progress, constraint, onComplete));
}

Shared<TweenBase> TransformTweenerComponent::StartTween(TweenType type, Vector3 endValue, float delay, float duration,
                                                        const Curve& curve, TweenConstraints constraint,
                                                        Callback onComplete) {
  return StartTween(type, endValue, delay, duration, curve, curve, curve, constraint, onComplete);
}

Shared<TweenBase> TransformTweenerComponent::StartTween(TweenType type, Vector3 endValue, float delay, float duration,
                                                        const Curve& curveX, const Curve& curveY, const Curve& curveZ,
                                                        TweenConstraints constraint, Callback onComplete) {
  // Captures by value, since the progress function outlives the call and the curves come in by
  // reference.
  const auto progress = [=](float t) { return Vector3(curveX.Evaluate(t), curveY.Evaluate(t), curveZ.Evaluate(t)); };
  return StartTween({type},
                    MakeShared<TweenVector3>(Read(type), endValue, delay, duration, progress, constraint, onComplete));
}

Shared<TweenBase> TransformTweenerComponent::StartTween(std::initializer_list<TweenType> types,
                                                        Shared<TweenBase> tween) {
  unsigned channels = 0;
  for (TweenType type : types) channels |= 1u << static_cast<int>(type);
  tween->_isPlaying = true;
  tween->_isFinished = false;
  _tweens.Add({tween, channels});
  SetEnabled(true);
  return tween;
}

void TransformTweenerComponent::StopTweens(bool complete) {
  constexpr int maxRounds = 100;
  // A callback may start further tweens, so rounds repeat until the list is empty; the limit ends
  // a chain that keeps restarting itself. What is left after it is stopped below without its
  // callback.
  for (int round = 0; complete && round < maxRounds && !_tweens.IsEmpty(); ++round) Advance(Infinity);
  for (const Running& running : _tweens) running.Tween->_isPlaying = false;
  _tweens.Clear();
}

void TransformTweenerComponent::StopTween(Shared<TweenBase> tween, bool complete) {
  if (!tween || !tween->_isPlaying) return;
  if (complete) {
    // Infinity carries it past delay and duration, so Commit shows its end, removes it and calls
    // back. The others get no extra time from this.
    tween->Step(Infinity);
    Commit();
  } else {
    tween->_isPlaying = false;
    _tweens.RemoveAll([&](const Running& running) { return running.Tween == tween; });
  }
}

// The last one is the newest of the highest channel in use.
float TransformTweenerComponent::ComputeOverlapDelayWithPreviousTween(float nextDuration, float nextOverlap) const {
  Running last = {};
  for (const Running& running : _tweens) {
    // bit_floor keeps the highest bit: channels 2 + 8 = 10 count as 8. An empty `last` counts as
    // 0, so the first entry replaces it, and >= lets a later entry of equal rank win.
    if (std::bit_floor(running.Channels) >= std::bit_floor(last.Channels)) last = running;
  }
  if (!last.Tween) return 0;
  return std::max(last.Tween->_duration - last.Tween->_time - nextDuration * nextOverlap, 0.0f);
}

void TransformTweenerComponent::Update() {
  if (_tweens.IsEmpty()) return SetEnabled(false);
  Advance(Clock::GetDeltaTime());
}

void TransformTweenerComponent::Advance(float deltaTime) {
  for (const Running& running : _tweens) running.Tween->Step(deltaTime);
  Commit();
}

void TransformTweenerComponent::Commit() {
  // The order matters: LocalPosition comes before LocalScale, so a TweenGroundPinnedScale moves by
  // the scale set in the previous commit.
  for (TweenType type :
       {TweenType::Position, TweenType::LocalPosition, TweenType::Rotation, TweenType::LocalScale, TweenType::Custom}) {
    CommitChannel(type);
  }

  // Copied out before the removal, newest first, and called after it: a callback that starts or
  // stops a tween then changes a list that no loop here is walking.
  std::vector<Callback> callbacks;
  for (const Running& running : _tweens.Backwards()) {
    if (running.Tween->_isFinished && running.Tween->_onComplete) callbacks.push_back(running.Tween->_onComplete);
  }
  _tweens.RemoveAll([](const Running& running) { return running.Tween->_isFinished; });
  for (const Callback& callback : callbacks) callback();
}

void TransformTweenerComponent::CommitChannel(TweenType type) {
  std::optional<Vector3> value;
  for (const Running& running : _tweens.Backwards()) {
    if (!(running.Channels >> static_cast<int>(type) & 1)) continue;
    const Shared<TweenBase> tween = running.Tween;
    if (tween->_time < tween->_delay) continue;

    if (!value) value = Read(type);
    // A finished tween gets exactly 1 instead of the quotient. With delay 1 and duration 0, raised
    // to the smallest positive float, the time rounds to 1 and the quotient would be 0.
    tween->SetTweenState(type, *value, tween->_isFinished ? 1 : (tween->_time - tween->_delay) / tween->_duration);
  }
  if (value) Write(type, *value);
}

Vector3 TransformTweenerComponent::Read(TweenType type) const {
  switch (type) {
    case TweenType::Position:
      return GetTransform()->GetPosition();
    case TweenType::LocalPosition:
      return GetTransform()->GetLocalPosition();
    case TweenType::Rotation:
      return GetTransform()->GetEulerAngles();
    case TweenType::LocalScale:
      return GetTransform()->GetLocalScale();
    default:
      return {};
  }
}

void TransformTweenerComponent::Write(TweenType type, Vector3 value) {
  switch (type) {
    case TweenType::Position:
      return GetTransform()->SetPosition(value);
    case TweenType::LocalPosition:
      return GetTransform()->SetLocalPosition(value);
    case TweenType::Rotation:
      return GetTransform()->SetEulerAngles(value);
    case TweenType::LocalScale:
      return GetTransform()->SetLocalScale(value);
    default:
      return;
  }
}

REGISTER(TransformTweenerComponent)

}  // namespace Corvane::World
