#pragma once

#include "engine/math/Curve.h"
#include "game/media/timeline/tracks/Space.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// Whether a revert turns the object back.
ENUM(RotationTrackExtrapolateBehaviour, Reset, Hold);

class IRotationEvaluator {
 public:
  /// `time` runs from 0 to 1.
  virtual Quaternion EvaluateRotation(const Transform& transform, Quaternion defaultRotation, float time,
                                      Space space) const = 0;

 protected:
  ~IRotationEvaluator() = default;
};

/// A clip whose behaviour is an IRotationEvaluator.
class RotationClipBase : public TweenClipBase {
 public:
  Curve interpolation = Curve::Linear(0, 0, 1, 1);

  FIELDS(TweenClipBase, interpolation)
};

/// From one set of Euler angles to another, also by more than half a turn; an end that isn't used is the default's.
class RotationTweenClip : public RotationClipBase {
 public:
  bool useStartRotation = true;
  Vector3 startRotation;
  bool useEndRotation = true;
  Vector3 endRotation;

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(RotationClipBase, useStartRotation, startRotation, useEndRotation, endRotation)
};

/// By so many degrees about one of the object's own axes.
class RotationAroundAxisClip : public RotationClipBase {
 public:
  float angle = 0;
  Vector3 axis{0, 0, 1};

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(RotationClipBase, angle, axis)
};

/// From one transform's rotation to another's; an end that isn't given is the default.
class RotationFollowTweenClip : public RotationClipBase {
 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

 private:
  ExposedReference<Transform> startRotation;
  ExposedReference<Transform> endRotation;

  FIELDS(RotationClipBase, startRotation, endRotation)
};

/// Until the object's z points at a transform.
class RotationLookAtClip : public RotationClipBase {
 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

 private:
  ExposedReference<Transform> lookAtTransform;

  FIELDS(RotationClipBase, lookAtTransform)
};

/// Turns a transform by the first clip that has a weight. Every clip starts from the default: the rotation that the
/// object had in the first frame.
class RotationTrack : public TrackOf<Transform, RotationClipBase, RotationTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  RotationTrackExtrapolateBehaviour extrapolateBehaviour = RotationTrackExtrapolateBehaviour::Reset;
  bool useWorldTransform = false;

  FIELDS(TrackAssetBase, extrapolateBehaviour, useWorldTransform)
};

}  // namespace Corvane::World
