/*
 * Tweens the anchored position and the size of a UI rectangle. The track creates a mixer and
 * initialises it with the binding; the mixer hands the first clip the cached original state and
 * later ones the state as it then stands. Each clip's behaviour evaluates whichever of its two
 * tweens is enabled and writes straight to the target. Meanwhile the mixer gathers the axes that
 * clips have driven, so that a revert puts back those and leaves the rest as they are.
 */
#include "game/media/timeline/tracks/RectTransformTweenTrack.h"

#include "engine/core/Format.h"
#include "engine/math/VectorText.h"

namespace Corvane::World {
namespace {

class RectTransformTweenBehaviour : public ChainedTweenBehaviour {
 public:
  RectTransformTweenBehaviour(Ref<RectTransformTweenClip> clip, Ref<PlayableGraph> graph)
      : Clip(clip), _position(clip->anchoredPositionData, graph), _size(clip->sizeData, graph) {}

  /// `state` is as the clips before have left it.
  void Evaluate(Ref<RectTransform> target, const RectTransformState& state, float time) const {
    if (const TransformTweenData& data = Clip->anchoredPositionData; data.enabled) {
      // Tells TweenEnds how to get a comparable value from another transform; one that isn't a
      // rectangle gives zero.
      const auto read = [](Ref<Transform> of) { return RectTransformState(of).AnchoredPosition; };
      target->SetAnchoredPosition(_position.Evaluate(data, target, state.AnchoredPosition, time, read));
    }
    if (const TransformTweenData& data = Clip->sizeData; data.enabled) {
      // TweenEnds works with three components, so a size travels with a z of 0.
      const auto read = [](Ref<Transform> of) { return Vector3(RectTransformState(of).Size, 0); };
      target->SetSizeDelta(_size.Evaluate(data, target, {state.Size, 0}, time, read));
    }
  }

  Ref<RectTransformTweenClip> Clip;

 private:
  void DrawRanges() override {
    _position.DrawRanges(Clip->anchoredPositionData);
    _size.DrawRanges(Clip->sizeData);
  }

  TweenEnds _position;
  TweenEnds _size;
};

class RectTransformTweenMixerBehaviour : public ChainedTweenMixer {
 public:
  void UpdateOriginalStateCache() override { _originalState = RectTransformState(_target); }

  void RevertChanges() override {
    if (!_target) return;
    const RectTransformState present(_target);
    if (glm::any(_positionAxes)) {
      // Takes the original where the axis was driven and the present value elsewhere. If only x
      // was driven, a present (50, 20, 0) and an original (10, 5, 0) give (10, 20, 0).
      _target->SetAnchoredPosition3D(
          glm::mix(present.AnchoredPosition, _originalState.AnchoredPosition, _positionAxes));
    }
    if (glm::any(_sizeAxes)) _target->SetSizeDelta(glm::mix(present.Size, _originalState.Size, glm::bvec2(_sizeAxes)));
  }

 private:
  bool Bind(Ref<Object> binding) override {
    _target = binding.As<RectTransform>();
    // Cleared with each binding, or a revert would overwrite axes of the new target that no clip
    // has touched.
    _positionAxes = _sizeAxes = glm::bvec3(false);
    return static_cast<bool>(_target);
  }

  void Apply(ChainedTweenBehaviour& clip, float time, bool isFirst) override {
    const auto& tween = static_cast<RectTransformTweenBehaviour&>(clip);
    // Axes are only ever added here. A clip that has since ended must still be undone by
    // RevertChanges.
    _positionAxes = _positionAxes || tween.Clip->anchoredPositionData.GetAxes();
    _sizeAxes = _sizeAxes || tween.Clip->sizeData.GetAxes();
    // The first clip starts from the cached state so that the last frame's result isn't fed back
    // into it. Later clips need a fresh reading, since the one before has just written to the
    // target.
    tween.Evaluate(_target, isFirst ? _originalState : RectTransformState(_target), time);
  }

  Ref<RectTransform> _target;
  RectTransformState _originalState;
  // Those that some clip has driven since the target was bound.
  glm::bvec3 _positionAxes;
  glm::bvec3 _sizeAxes;
};

}  // namespace

RectTransformState::RectTransformState(Ref<Transform> transform) {
  const Ref<RectTransform> rectangle = transform.As<RectTransform>();
  if (!rectangle) return;
  AnchoredPosition = rectangle->GetAnchoredPosition3D();
  Size = rectangle->GetSizeDelta();
}

std::string RectTransformState::ToString() const {
  return Format("{0}: {1}, {2}: {3}", "AnchoredPosition", Describe(AnchoredPosition), "Size", Describe(Size));
}

std::vector<ExposedReferenceInfo> RectTransformTweenClip::GetExposedProperties(int clipIndex) const {
  return ListExposedEnds(clipIndex, GetParentClip(), {&anchoredPositionData, &sizeData});
}

void RectTransformTweenClip::Read(const JsonValue& json, ContentReader& reader) {
  // Neither tween is listed in the class's FIELDS, so each is read separately from its own key.
  reader.ReadFields(*this, json, {"position", "size"});
  anchoredPositionData.Read(json, "position", reader);
  sizeData.Read(json, "size", reader);
}

Ref<PlayableBehaviourBase> RectTransformTweenClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<RectTransformTweenBehaviour>(this, graph);
}

Ref<Playable> RectTransformTweenTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  const auto mixer = AddMixer<RectTransformTweenMixerBehaviour>(graph);
  // The mode and binding don't go through the constructor, so Init has to run before the mixer is
  // handed out.
  mixer->Init(originalStateMode, FindBinding(graph));
  return mixer;
}

REGISTER(RectTransformTweenClip)
REGISTER(RectTransformTweenTrack)

}  // namespace Corvane::World
