/*
 * Scales a transform by one clip at a time. The mixer stores the local scale as a default, asks
 * the behaviour of the chosen input for a scale at its normalized time, and writes that to the
 * target. Both behaviours leave the blending to ScaleClipBase::Interpolate, so they differ only in
 * where the two ends come from.
 */
#include "game/media/timeline/tracks/TweenScaleTrack.h"

#include "game/media/timeline/tracks/TransformMixerBase.h"

namespace Corvane::World {
namespace {

class ScaleTweenBehaviour : public BehaviourOf<ScaleTweenClip>, public IScaleEvaluator {
  Vector3 EvaluateScale(Vector3, float time) const override {
    return GetClip().Interpolate(GetClip().startScale, GetClip().endScale, time);
  }
};

class ScaleWithTransformTweenBehaviour : public BehaviourOf<ScaleWithTransformTweenClip>, public IScaleEvaluator {
 public:
  ScaleWithTransformTweenBehaviour(Ref<Transform> start, Ref<Transform> end) : _start(start), _end(end) {}

  Vector3 EvaluateScale(Vector3 defaultScale, float time) const override {
    // The scales are local ones and are read at each evaluation, so a change in a referenced
    // transform shows at once. The parents' scales don't enter.
    return GetClip().Interpolate(_start ? _start->GetLocalScale() : defaultScale,
                                 _end ? _end->GetLocalScale() : defaultScale, time);
  }

 private:
  Ref<Transform> _start;
  Ref<Transform> _end;
};

class ScaleTweenMixerBehaviour : public TransformMixerBase {
 public:
  void RevertChanges() override {
    if (_target) _target->SetLocalScale(_defaultScale);
  }

 private:
  void TakeDefault(Transform& target) override { _defaultScale = target.GetLocalScale(); }

  void Apply(Transform& target, int input) override {
    const float time = GetInput(input)->GetNormalizedTime();
    // Each evaluation gets the stored default, not the result of an earlier input, so clips don't
    // build on each other here.
    target.SetLocalScale(GetBehaviour<IScaleEvaluator>(input).EvaluateScale(_defaultScale, time));
  }

  Vector3 _defaultScale;
};

}  // namespace

Vector3 ScaleClipBase::Interpolate(Vector3 start, Vector3 end, float time) const {
  const Vector3 share(xInterpolation.Evaluate(time), yInterpolation.Evaluate(time), zInterpolation.Evaluate(time));
  // Works axis by axis. From (1, 1, 1) to (3, 1, 2) with shares (0.5, 0.5, 1) the result is (2, 1,
  // 2). A curve that goes above 1 overshoots the end on its axis alone.
  return start + (end - start) * share;
}

Ref<PlayableBehaviourBase> ScaleTweenClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<ScaleTweenBehaviour>();
}

Ref<PlayableBehaviourBase> ScaleWithTransformTweenClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<ScaleWithTransformTweenBehaviour>(startScale.Resolve(graph->GetResolver()),
                                                      endScale.Resolve(graph->GetResolver()));
}

Ref<Playable> TweenScaleTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<ScaleTweenMixerBehaviour>(graph);
}

REGISTER(ScaleClipBase)
REGISTER(ScaleTweenClip)
REGISTER(ScaleWithTransformTweenClip)
REGISTER(TweenScaleTrack)

}  // namespace Corvane::World
