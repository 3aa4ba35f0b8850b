/*
 * Tweens one property of a bound component through a mixer template that is given the property's
 * getter and setter. The mixer reads the original value when it is built, and each frame starts
 * again from that value and runs through the clips in order, handing the result of one to the
 * next. The clips only compute; reading and writing the component is left to the mixer. Since the
 * binding is looked up when the track creates its mixer, the target stays the same for the mixer's
 * life.
 */
#include "game/media/timeline/tracks/PropertyTweenTracks.h"

#include "engine/math/Math.h"

namespace Corvane::World {
namespace {

template <class Target, class Clip, auto Get, auto Set>
class SequencedTweenMixer : public MixerBehaviourBase {
 public:
  explicit SequencedTweenMixer(Ref<Object> binding) : _target(binding.As<Target>()) {
    // This must be read before the first frame writes, as both RevertChanges and every frame's
    // chain start from it.
    if (_target) _original = Read();
  }

  void RevertChanges() override {
    if (_target) Write(_original);
  }

 private:
  using Value = std::decay_t<std::invoke_result_t<decltype(Get), Target&>>;

  Value Read() const { return ((*_target).*Get)(); }
  void Write(Value value) const { ((*_target).*Set)(value); }

  void ProcessFrame(const FrameData&, Ref<Object>) override {
    if (!_target) return;

    // Starting from the original and not from the target's present value keeps tweens from piling
    // up frame after frame, and lets time jump freely.
    Value current = _original;
    for (int i = 0; i < GetInputCount(); ++i) {
      const auto& input = GetBehaviour<PlayableBehaviourBase>(i);
      const Clip& clip = *input.ClipReference.template As<Clip>();
      const bool hasWeight = input.GetWeight() > 0;
      // With clips at 0 to 1 and 2 to 3 seconds, time 1.5 applies the first at its end and returns
      // here at the second. The first clip is exempt, so it applies even before its start.
      if (i > 0 && !hasWeight && GetTime() < clip.GetStartTime()) return;

      const float time = GetTime() >= clip.GetEndTime() ? 1 : input.GetNormalizedTime();
      current = KeepFreeAxes(clip, clip.Evaluate(current, time, *GetGraph()));
      // Written within the loop because KeepFreeAxes reads the target: a later clip must find
      // there what this one has left.
      Write(current);
      if (hasWeight) return;
    }
  }

  Value KeepFreeAxes(const Clip& clip, Value value) const {
    // Only the Vector2 clip has the axis getters, so the test must be made at compile time. With x
    // free, a value of (10, 20) on a target at (3, 5) becomes (3, 20).
    if constexpr (std::is_same_v<Value, Vector2>) {
      return {clip.GetInterpolateX() ? value.x : Read().x, clip.GetInterpolateY() ? value.y : Read().y};
    } else {
      return value;
    }
  }

  Ref<Target> _target;
  Value _original{};
};

}  // namespace

float NumberTweenClip::Interpolate(float current, float from, float to, float time) const {
  const auto choose = [current](TweenSource source, float value) {
    if (source == TweenSource::AbsoluteValue) return value;
    // Any source other than the two named counts as 0.
    return source == TweenSource::CurrentValue ? current : 0;
  };
  return Lerp(choose(_fromSource, from), choose(_toSource, to), _interpolation.Evaluate(time));
}

Vector2 RectTransformAnchoredPositionTweenClip::Evaluate(Vector2 current, float time,
                                                         const PlayableGraph& graph) const {
  const auto choose = [&](TransformTweenSource source, const ExposedReference<RectTransform>& other, Vector2 value) {
    if (source == TransformTweenSource::CurrentValue) return current;
    if (source == TransformTweenSource::AbsoluteValue) return value;
    // A reference that doesn't resolve yields the zero vector, as does any remaining source.
    const auto place = source == TransformTweenSource::OtherTransform ? other.Resolve(graph.GetResolver()) : nullptr;
    return place ? place->GetAnchoredPosition() : Vector2();
  };
  const Vector2 from = choose(_fromSource, _fromTransform, _fromAnchoredPosition);
  const Vector2 to = choose(_toSource, _toTransform, _toAnchoredPosition);
  const float x = _xInterpolation.Evaluate(time);
  // From (0, 0) to (100, 50), an x curve at 1.2 gives (120, 60); with a separate y curve at 0.5 it
  // gives (120, 25).
  return from + (to - from) * Vector2(x, _separatedInterpolation ? _yInterpolation.Evaluate(time) : x);
}

Color SpriteRendererTweenColorClip::Evaluate(Color, float time, const PlayableGraph&) const {
  return Lerp(_from, _to, IsTweenLinear() ? time : _curve.Evaluate(time));
}

Ref<Playable> CameraOrthographicSizeTweenTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer = SequencedTweenMixer<Camera, CameraOrthographicSizeTweenClip, &Camera::GetOrthographicSize,
                                    &Camera::SetOrthographicSize>;
  return AddMixer<Mixer>(graph, FindBinding(graph));
}

Ref<Playable> CanvasGroupAlphaTweenTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer =
      SequencedTweenMixer<CanvasGroup, CanvasGroupAlphaTweenClip, &CanvasGroup::GetAlpha, &CanvasGroup::SetAlpha>;
  return AddMixer<Mixer>(graph, FindBinding(graph));
}

Ref<Playable> RectTransformAnchoredPositionTweenTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer = SequencedTweenMixer<RectTransform, RectTransformAnchoredPositionTweenClip,
                                    &RectTransform::GetAnchoredPosition, &RectTransform::SetAnchoredPosition>;
  return AddMixer<Mixer>(graph, FindBinding(graph));
}

Ref<Playable> SpriteRendererColorTweenTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer = SequencedTweenMixer<SpriteRenderer, SpriteRendererTweenColorClip, &SpriteRenderer::GetColor,
                                    &SpriteRenderer::SetColor>;
  return AddMixer<Mixer>(graph, FindBinding(graph));
}

REGISTER(NumberTweenClip)
REGISTER(CameraOrthographicSizeTweenClip)
REGISTER(CanvasGroupAlphaTweenClip)
REGISTER(RectTransformAnchoredPositionTweenClip)
REGISTER(SpriteRendererTweenColorClip)
REGISTER(CameraOrthographicSizeTweenTrack)
REGISTER(CanvasGroupAlphaTweenTrack)
REGISTER(RectTransformAnchoredPositionTweenTrack)
REGISTER(SpriteRendererColorTweenTrack)

}  // namespace Corvane::World
