#include "game/Gameplay/tweens/SimpleTransformAnimation.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/math/Math.h"

namespace Corvane::World {

// A clip

SimpleTransformPose SimpleTransformAnimationClip::EvaluateAt(float time) const {
  return Blend(_interpolationCurve.Evaluate(InverseLerp(_timeStartPosition, _timeEndPosition, time)));
}

SimpleTransformPose SimpleTransformAnimationClip::Blend(float amount) const {
  SimpleTransformPose pose;
  if (_animatePosition) pose.Position = Lerp(_startPosition, _endPosition, amount);
  if (_animateRotation) pose.Rotation = Slerp(_startRotation, _endRotation, amount);
  if (_animateScale) pose.Scale = Lerp(_startScale, _endScale, amount);
  return pose;
}

// A track

SimpleTransformPose SimpleTransformAnimationTrack::EvaluateAt(float time) {
  if (_clips.IsEmpty()) return {};
  if (time <= _clips.First().GetTimeStartPosition()) {
    const SimpleTransformPose start = _clips.First().Blend(0);
    _lastPose = CompletedFromMemory(start);
    return start;
  }
  if (time >= _clips.Last().GetTimeEndPosition()) return CompletedFromMemory(_clips.Last().Blend(1));
  return _lastPose = CompletedFromMemory(ClipAt(time).EvaluateAt(time));
}

const SimpleTransformAnimationClip& SimpleTransformAnimationTrack::ClipAt(float time) const {
  for (int i = 0; i + 1 < _clips.Count(); ++i) {
    if (time <= _clips[i].GetTimeEndPosition() || time <= _clips[i + 1].GetTimeStartPosition()) return _clips[i];
  }
  return _clips.Last();
}

SimpleTransformPose SimpleTransformAnimationTrack::CompletedFromMemory(SimpleTransformPose pose) const {
  if (!pose.Position) pose.Position = _lastPose.Position;
  if (!pose.Rotation) pose.Rotation = _lastPose.Rotation;
  if (!pose.Scale) pose.Scale = _lastPose.Scale;
  return pose;
}

void SimpleTransformAnimationTrack::SortClips() {
  std::ranges::stable_sort(_clips.Items(), {}, &SimpleTransformAnimationClip::GetTimeStartPosition);
}

// The asset

void SimpleTransformAnimation::ResetAnimation() {
  for (SimpleTransformAnimationTrack& track : _tracks) track.ResetTrack();
}

void SimpleTransformAnimation::Loaded() {
  for (SimpleTransformAnimationTrack& track : _tracks) track.SortClips();
  SetAnimationDuration();
}

void SimpleTransformAnimation::SetAnimationDuration() {
  _duration = 0;
  for (const SimpleTransformAnimationTrack& track : _tracks) {
    for (const auto& clip : track.GetClips()) _duration = std::max(_duration, clip.GetTimeEndPosition());
  }
}

// The player

void SimpleTransformAnimationPlayer::Play() {
  if (!_animation) return;
  _animation->ResetAnimation();
  _currentTime = 0;
  _isPlaying = true;
}

void SimpleTransformAnimationPlayer::UpdateAnimation(SimpleAnimationEvaluateFunction step) {
  // The animation may be unloaded in the last frame of its object.
  if (!_isPlaying || !_animation || step != _evaluateFunction) return;
  AdvanceTime();

  for (int i = 0; i < std::min(_animation->GetTracks().Count(), _trackBindings.Count()); ++i) {
    const Ref<Transform> target = _trackBindings[i];
    if (!target) continue;
    const SimpleTransformPose pose = _animation->EvaluateTrackAt(i, _currentTime);
    if (pose.Position) target->SetLocalPosition(*pose.Position);
    if (pose.Rotation) target->SetLocalRotation(*pose.Rotation);
    if (pose.Scale) target->SetLocalScale(*pose.Scale);
  }
}

void SimpleTransformAnimationPlayer::AdvanceTime() {
  const float duration = _animation->GetDuration();
  _currentTime += Clock::GetDeltaTime() * _playbackSpeed;
  if (_currentTime <= duration) return;
  _currentTime = _loop ? Repeat(_currentTime, duration) : duration;
  _isPlaying = _loop;
}

REGISTER(SimpleTransformAnimationClip)
REGISTER(SimpleTransformAnimationTrack)
REGISTER(SimpleTransformAnimation)
REGISTER(SimpleTransformAnimationPlayer, &SimpleTransformAnimationPlayer::Play, &SimpleTransformAnimationPlayer::Stop)

}  // namespace Corvane::World
