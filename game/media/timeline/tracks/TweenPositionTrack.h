#pragma once

#include "engine/math/Curve.h"
#include "game/media/timeline/tracks/Space.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

class IPositionTweenBehaviour {
 public:
  /// `lastPosition` is what the clips before this one have made of the original; `time` runs from 0 to 1.
  virtual Vector3 EvaluateInput(Vector3 lastPosition, Space space, float time) const = 0;

 protected:
  ~IPositionTweenBehaviour() = default;
};

/// A clip whose behaviour is an IPositionTweenBehaviour.
class PositionClipBase : public TweenClipBase {
  FIELDS(TweenClipBase)
};

/// From one transform's place to another's; an end that isn't given is where the object was.
class PositionTweenClip : public PositionClipBase {
 public:
  ExposedReference<Transform> start;
  ExposedReference<Transform> end;
  Curve interpolation = Curve::Linear(0, 0, 1, 1);
  // Added on the way, by its share: an arc, a wobble.
  Curve xExtrapolation;
  Curve yExtrapolation;
  Curve zExtrapolation;

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(PositionClipBase, start, end, interpolation, xExtrapolation, yExtrapolation, zExtrapolation)
};

/// So far from where the object was.
class PositionOffsetClip : public PositionClipBase {
 public:
  Vector3 offset;
  Curve interpolation = Curve::Linear(0, 0, 1, 1);

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(PositionClipBase, offset, interpolation)
};

/// Along curves over the clip's seconds; an axis without one is that of `position`.
class PositionCurvesClip : public PositionClipBase {
 public:
  Vector3 position;
  Curve x;
  Curve y;
  Curve z;

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(PositionClipBase, position, x, y, z)
};

/// Moves a transform by the first clip that has a weight. Each clip hands its result to the next.
class TweenPositionTrack : public TrackOf<Transform, PositionClipBase, PositionTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  bool isLocal = false;

  FIELDS(TrackAssetBase, isLocal)
};

}  // namespace Corvane::World
