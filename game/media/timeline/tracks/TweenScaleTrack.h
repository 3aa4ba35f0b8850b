#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Transform.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

class IScaleEvaluator {
 public:
  /// A local scale; `time` runs from 0 to 1.
  virtual Vector3 EvaluateScale(Vector3 defaultScale, float time) const = 0;

 protected:
  ~IScaleEvaluator() = default;
};

/// A clip whose behaviour is an IScaleEvaluator. Each axis has a curve of its own.
class ScaleClipBase : public TweenClipBase {
 public:
  Vector3 Interpolate(Vector3 start, Vector3 end, float time) const;

 private:
  Curve xInterpolation = Curve::Linear(0, 0, 1, 1);
  Curve yInterpolation = Curve::Linear(0, 0, 1, 1);
  Curve zInterpolation = Curve::Linear(0, 0, 1, 1);

  FIELDS(TweenClipBase, xInterpolation, yInterpolation, zInterpolation)
};

class ScaleTweenClip : public ScaleClipBase {
 public:
  Vector3 startScale{1};
  Vector3 endScale{1};

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(ScaleClipBase, startScale, endScale)
};

/// From one transform's scale to another's; an end that isn't given is the default.
class ScaleWithTransformTweenClip : public ScaleClipBase {
 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

 private:
  ExposedReference<Transform> startScale;
  ExposedReference<Transform> endScale;

  FIELDS(ScaleClipBase, startScale, endScale)
};

/// Scales a transform by the first clip that has a weight. The default is the scale that it had in the first frame.
class TweenScaleTrack : public TrackOf<Transform, ScaleClipBase, ScaleTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
