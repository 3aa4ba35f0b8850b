/*
 * Tweens a transform's position, rotation and scale through a chain of clips. Each clip's
 * behaviour computes the values and writes them to the target; the mixer supplies the state to
 * start from and records which axes were driven. Bind must come before UpdateOriginalStateCache,
 * which reads the bound target, and RevertChanges relies on both. Position and rotation are read
 * and written in the track's space.
 */
#include "game/media/timeline/tracks/TransformTweenTrack.h"

#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "engine/math/VectorText.h"

namespace Corvane::World {
namespace {

class TransformTweenBehaviour : public ChainedTweenBehaviour {
 public:
  TransformTweenBehaviour(Ref<TransformTweenClip> clip, Ref<PlayableGraph> graph)
      : Clip(clip), _position(clip->position, graph), _rotation(clip->rotation, graph), _scale(clip->scale, graph) {}

  /// `state` is as the clips before have left it.
  void Evaluate(Ref<Transform> target, const TransformState& state, float time, Space space) const {
    const TransformTweenClip& clip = *Clip;
    if (clip.position.enabled) {
      // The same reader serves the other transform and the target, so both are measured in one
      // space.
      const auto read = [space](Ref<Transform> of) { return space.GetPosition(*of); };
      space.SetPosition(*target, _position.Evaluate(clip.position, target, state.Position, time, read));
    }
    if (clip.rotation.enabled) EvaluateRotation(*target, state.Rotation, time, space);
    if (clip.scale.enabled) {
      const auto read = [](Ref<Transform> of) { return of->GetLocalScale(); };
      target->SetLocalScale(_scale.Evaluate(clip.scale, target, state.Scale, time, read));
    }
  }

  Ref<TransformTweenClip> Clip;

 private:
  void DrawRanges() override {
    _position.DrawRanges(Clip->position);
    _scale.DrawRanges(Clip->scale);
    _rotation.DrawRanges(Clip->rotation);
  }

  void EvaluateRotation(Transform& target, Quaternion current, float time, Space space) const {
    const TransformTweenData& data = Clip->rotation;
    const Vector3 progress = data.GetProgress(time);
    // Multiplied on the right, the offset turns about axes that the tween has already turned.
    const Quaternion result = TweenRotation(current, progress, space) * FromEuler(data.GetOffset(progress));
    // Both ends must be absolute: with a range at either end the result replaces the rotation,
    // even if isAdditive is set.
    const bool adds = data.isAdditive && data.fromSource == TransformTweenSource::AbsoluteValue &&
                      data.toSource == TransformTweenSource::AbsoluteValue;
    space.SetRotation(target, adds ? space.GetRotation(target) * result : result);
  }

  Quaternion TweenRotation(Quaternion current, Vector3 progress, Space space) const {
    const auto rotationOf = [&](const TweenEnd& end) {
      if (end.HasValue()) return FromEuler(end.Value);
      if (end.Source == TransformTweenSource::CurrentValue) return current;
      // A missing transform counts as not turned.
      return end.Other ? space.GetRotation(*end.Other) : Quaternion();
    };

    const TweenEnd& from = _rotation.From;
    const TweenEnd& to = _rotation.To;
    if (to.HasValue()) {
      const Vector3 start = from.HasValue() ? from.Value : ToEuler(rotationOf(from));
      // Interpolating angles keeps whole turns and lets each axis have its own progress: from 0 to
      // 360 at 0.5 gives 180, whereas as quaternions both ends would be the same rotation.
      return FromEuler(start + (to.Value - start) * progress);
    }
    if (to.Source == TransformTweenSource::OtherTransform && !to.Other) return Quaternion();
    // A slerp takes a single factor, so only the x curve counts here. Being unclamped, it follows
    // a curve past either end.
    return SlerpUnclamped(rotationOf(from), rotationOf(to), progress.x);
  }

  TweenEnds _position;
  TweenEnds _rotation;
  TweenEnds _scale;
};

class TransformTweenMixerBehaviour : public ChainedTweenMixer {
 public:
  explicit TransformTweenMixerBehaviour(Space space) : _space(space) {}

  void UpdateOriginalStateCache() override { _originalState = {_target, _space}; }

  void RevertChanges() override {
    if (!_target) return;
    Transform& target = *_target;
    if (glm::any(_positionAxes)) {
      // Only driven axes are put back; the others keep their present value, which something else
      // may have set.
      _space.SetPosition(target, glm::mix(_space.GetPosition(target), _originalState.Position, _positionAxes));
    }
    // With all axes driven, the quaternion is restored directly, without a detour through Euler
    // angles. Otherwise the angles are mixed: if only z was driven, x and y stay as they are now.
    if (glm::all(_rotationAxes)) {
      _space.SetRotation(target, _originalState.Rotation);
    } else if (glm::any(_rotationAxes)) {
      const Vector3 present = ToEuler(_space.GetRotation(target));
      _space.SetRotation(target, FromEuler(glm::mix(present, ToEuler(_originalState.Rotation), _rotationAxes)));
    }
    if (glm::any(_scaleAxes)) target.SetLocalScale(glm::mix(target.GetLocalScale(), _originalState.Scale, _scaleAxes));
  }

 private:
  bool Bind(Ref<Object> binding) override {
    _target = binding.As<Transform>();
    // A new binding starts with no driven axes, so a revert can't write to a target that no clip
    // has touched.
    _positionAxes = _rotationAxes = _scaleAxes = glm::bvec3(false);
    return static_cast<bool>(_target);
  }

  void Apply(ChainedTweenBehaviour& clip, float time, bool isFirst) override {
    // The cast holds because this track takes TransformTweenClips, whose CreateScriptPlayable
    // makes this behaviour.
    const auto& tween = static_cast<TransformTweenBehaviour&>(clip);
    // Axes are only added, so one stays marked for the revert after its clip has ended.
    _positionAxes = _positionAxes || tween.Clip->position.GetAxes();
    _rotationAxes = _rotationAxes || tween.Clip->rotation.GetAxes();
    _scaleAxes = _scaleAxes || tween.Clip->scale.GetAxes();
    // Later clips start from the transform as it is now: if the first has moved x to 5, a second
    // that starts from the current value begins at 5.
    tween.Evaluate(_target, isFirst ? _originalState : TransformState(_target, _space), time, _space);
  }

  Space _space;
  Ref<Transform> _target;
  TransformState _originalState;
  // Those that some clip has driven since the target was bound.
  glm::bvec3 _positionAxes;
  glm::bvec3 _rotationAxes;
  glm::bvec3 _scaleAxes;
};

}  // namespace

TransformState::TransformState(Ref<Transform> of, Space space) {
  if (!of) return;
  Position = space.GetPosition(*of);
  Rotation = space.GetRotation(*of);
  Scale = of->GetLocalScale();
}

std::string TransformState::ToString() const {
  return Format("{0}: {1}, {2}: {3}, {4}: {5}", "Position", Describe(Position), "Rotation", Describe(Rotation), "Scale",
                Describe(Scale));
}

std::vector<ExposedReferenceInfo> TransformTweenClip::GetExposedProperties(int clipIndex) const {
  return ListExposedEnds(clipIndex, GetParentClip(), {&position, &rotation, &scale});
}

void TransformTweenClip::Read(const JsonValue& json, ContentReader& reader) {
  reader.ReadFields(*this, json, {"position", "rotation", "scale"});
  // A scale defaults to one instead of zero. This has to precede scale.Read, or it would overwrite
  // the authored values.
  scale.fromValue = scale.toValue = scale.fromMaxValue = scale.toMaxValue = Vector3(1);
  position.Read(json, "position", reader);
  rotation.Read(json, "rotation", reader, TransformTweenData::Number::TurnAboutZ);
  scale.Read(json, "scale", reader);
}

Ref<PlayableBehaviourBase> TransformTweenClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  // The clip is passed in because ClipReference is not yet set when the constructor needs its
  // tweens.
  return graph->Add<TransformTweenBehaviour>(this, graph);
}

Ref<Playable> TransformTweenTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  const auto mixer = AddMixer<TransformTweenMixerBehaviour>(graph, Space{useLocalSpace});
  mixer->Init(originalStateMode, FindBinding(graph));
  return mixer;
}

REGISTER(TransformTweenClip)
REGISTER(TransformTweenTrack)

}  // namespace Corvane::World
