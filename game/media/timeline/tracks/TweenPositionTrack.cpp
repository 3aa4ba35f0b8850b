/*
 * Turns the position clips of a timeline track into movement of one transform. Each clip creates a
 * behaviour that makes a new position from the one handed to it and a time, and the mixer runs the
 * inputs in order, each on the result of the last. The chain starts from the original position in
 * every frame, not from the previous frame's result, so nothing accumulates. TakeDefault must have
 * stored that original before Apply or RevertChanges uses it.
 */
#include "game/media/timeline/tracks/TweenPositionTrack.h"

#include "engine/math/Math.h"
#include "engine/ui/RectTransform.h"
#include "game/media/timeline/tracks/TransformMixerBase.h"

namespace Corvane::World {
namespace {

class PositionTweenBehaviour : public BehaviourOf<PositionTweenClip>, public IPositionTweenBehaviour {
 public:
  PositionTweenBehaviour(Ref<Transform> start, Ref<Transform> end) : _start(start), _end(end) {}

  Vector3 EvaluateInput(Vector3 lastPosition, Space space, float time) const override {
    const PositionTweenClip& clip = GetClip();
    // Both transforms are read again at each evaluation, so an end that moves is followed. With
    // neither given, start and end are equal and only the extrapolation curves move the object.
    const Vector3 start = _start ? space.GetPosition(*_start) : lastPosition;
    const Vector3 end = _end ? space.GetPosition(*_end) : lastPosition;
    const float share = clip.interpolation.Evaluate(time);
    // The extrapolation curves are read at the share, not at the time. For x from 0 to 10 and a
    // share of 0.5 the base is 5, and an xExtrapolation of 2 there makes it 7. A share of 1.2
    // overshoots to 12, as the interpolation isn't clamped.
    return LerpUnclamped(start, end, share) + Vector3(clip.xExtrapolation.Evaluate(share),
                                                      clip.yExtrapolation.Evaluate(share),
                                                      clip.zExtrapolation.Evaluate(share));
  }

 private:
  Ref<Transform> _start;
  Ref<Transform> _end;
};

class PositionOffsetBehaviour : public BehaviourOf<PositionOffsetClip>, public IPositionTweenBehaviour {
  Vector3 EvaluateInput(Vector3 lastPosition, Space, float time) const override {
    return lastPosition + GetClip().offset * GetClip().interpolation.Evaluate(time);
  }
};

class PositionCurvesBehaviour : public BehaviourOf<PositionCurvesClip>, public IPositionTweenBehaviour {
  // Ignores the position handed in, so whatever the clips before this one did is dropped. It goes
  // by the clip's own time, not by the normalized one.
  Vector3 EvaluateInput(Vector3, Space, float) const override {
    const PositionCurvesClip& clip = GetClip();
    const auto along = [this](const Curve& curve, float otherwise) {
      return curve.IsEmpty() ? otherwise : curve.Evaluate(static_cast<float>(GetTime()));
    };
    return {along(clip.x, clip.position.x), along(clip.y, clip.position.y), along(clip.z, clip.position.z)};
  }
};

class PositionTweenMixerBehaviour : public TransformMixerBase {
 public:
  explicit PositionTweenMixerBehaviour(Space space) : _space(space) {}

  /// The next frame takes its starting position afresh.
  void RevertChanges() override {
    // The position must go back before _target is cleared, because SetTrackBindingPosition writes
    // through _target.
    if (_target) SetTrackBindingPosition(_originalPosition);
    _target = nullptr;
  }

 private:
  void TakeDefault(Transform& target) override {
    _originalPosition = _space.GetPosition(target);
    _rectTransform = _target.As<RectTransform>();
    if (_rectTransform) _originalZPos = _rectTransform->GetAnchoredPosition3D().z;
  }

  void Apply(Transform&, int input) override {
    Vector3 position = _originalPosition;
    // The inputs before the chosen one are evaluated too. Two offset clips of 3 and 2 along x,
    // both at a share of 1, leave the object 5 from its original place.
    for (int i = 0; i <= input; ++i) {
      const float time = GetInput(i)->GetNormalizedTime();
      position = GetBehaviour<IPositionTweenBehaviour>(i).EvaluateInput(position, _space, time);
    }
    SetTrackBindingPosition(position);
  }

  void SetTrackBindingPosition(Vector3 position) {
    _space.SetPosition(*_target, position);
    // Must follow SetPosition: it keeps the anchored x and y that came out of that call and puts
    // back only the z taken at the start.
    if (_rectTransform) _rectTransform->SetAnchoredPosition3D({_rectTransform->GetAnchoredPosition(), _originalZPos});
  }

  Space _space;
  Ref<RectTransform> _rectTransform;
  Vector3 _originalPosition;
  float _originalZPos = 0;
};

}  // namespace

Ref<PlayableBehaviourBase> PositionTweenClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<PositionTweenBehaviour>(start.Resolve(graph->GetResolver()), end.Resolve(graph->GetResolver()));
}

Ref<PlayableBehaviourBase> PositionOffsetClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<PositionOffsetBehaviour>();
}

Ref<PlayableBehaviourBase> PositionCurvesClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<PositionCurvesBehaviour>();
}

Ref<Playable> TweenPositionTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<PositionTweenMixerBehaviour>(graph, Space{isLocal});
}

REGISTER(PositionClipBase)
REGISTER(PositionTweenClip)
REGISTER(PositionOffsetClip)
REGISTER(PositionCurvesClip)
REGISTER(TweenPositionTrack)

}  // namespace Corvane::World
