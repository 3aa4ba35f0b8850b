#pragma once

#include <optional>

#include "engine/assets/Asset.h"
#include "engine/math/Curve.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Local values of a transform. One that is absent is left alone.
struct SimpleTransformPose {
  std::optional<Vector3> Position;
  std::optional<Quaternion> Rotation;
  std::optional<Vector3> Scale;
};

/// One move from a start to an end.
class SimpleTransformAnimationClip : public Record {
 public:
  float GetTimeStartPosition() const { return _timeStartPosition; }
  float GetTimeEndPosition() const { return _timeEndPosition; }
  /// Along the curve, which can't take it beyond either end.
  SimpleTransformPose EvaluateAt(float time) const;
  /// Of what it animates: 0 gives the start values, 1 the end values.
  SimpleTransformPose Blend(float amount) const;

 private:
  float _timeStartPosition = 0;  // seconds
  float _timeEndPosition = 0;
  bool _animatePosition = false;
  bool _animateRotation = false;
  bool _animateScale = false;
  Curve _interpolationCurve = Curve::Linear(0, 0, 1, 1);
  Vector3 _startPosition;
  Vector3 _endPosition;
  Quaternion _startRotation;
  Quaternion _endRotation;
  Vector3 _startScale{1, 1, 1};
  Vector3 _endScale{1, 1, 1};

  FIELDS(Record, _timeStartPosition, _timeEndPosition, _animatePosition, _animateRotation, _animateScale,
         _interpolationCurve, _startPosition, _endPosition, _startRotation, _endRotation, _startScale, _endScale)
};

/// The clips of one transform. What the present clip doesn't animate keeps the value that the track gave it last; all
/// players of the asset share that memory.
class SimpleTransformAnimationTrack : public Record {
 public:
  const ReadOnlyList<SimpleTransformAnimationClip>& GetClips() const { return _clips; }
  void SortClips();
  SimpleTransformPose EvaluateAt(float time);
  void ResetTrack() { _lastPose = {}; }

 private:
  /// Between two clips, the earlier one.
  const SimpleTransformAnimationClip& ClipAt(float time) const;
  SimpleTransformPose CompletedFromMemory(SimpleTransformPose pose) const;

  std::string _trackName;
  List<SimpleTransformAnimationClip> _clips;

  SimpleTransformPose _lastPose;

  FIELDS(Record, _trackName, _clips)
};

/// Moves a few transforms where a timeline or an animator would be too much: a blink, a pendulum.
class SimpleTransformAnimation : public Asset {
 public:
  const ReadOnlyList<SimpleTransformAnimationTrack>& GetTracks() const { return _tracks; }
  SimpleTransformPose EvaluateTrackAt(int track, float time) { return _tracks[track].EvaluateAt(time); }
  /// Seconds, to the end of the last clip.
  float GetDuration() const { return _duration; }
  void ResetAnimation();

  void Loaded() override;

 private:
  void SetAnimationDuration();

  List<SimpleTransformAnimationTrack> _tracks;

  float _duration = 0;

  FIELDS(Asset, _tracks)
};

ENUM(SimpleAnimationEvaluateFunction, Update, LateUpdate);

/// Plays such an animation: each track on the transform with its index, if there is one.
class SimpleTransformAnimationPlayer : public Component {
 public:
  /// From the start.
  void Play();
  /// The transforms stay as they are.
  void Stop() { _isPlaying = false; }
  bool IsPlaying() const { return _isPlaying; }

 protected:
  void Update() override { UpdateAnimation(SimpleAnimationEvaluateFunction::Update); }
  void LateUpdate() override { UpdateAnimation(SimpleAnimationEvaluateFunction::LateUpdate); }

 private:
  void UpdateAnimation(SimpleAnimationEvaluateFunction step);
  void AdvanceTime();

  Ref<SimpleTransformAnimation> _animation;
  List<Ref<Transform>> _trackBindings;
  SimpleAnimationEvaluateFunction _evaluateFunction = SimpleAnimationEvaluateFunction::Update;
  bool _loop = true;
  float _playbackSpeed = 1;

  float _currentTime = 0;
  bool _isPlaying = false;

  FIELDS(Component, _animation, _trackBindings, _evaluateFunction, _loop, _playbackSpeed)
};

}  // namespace Corvane::World
