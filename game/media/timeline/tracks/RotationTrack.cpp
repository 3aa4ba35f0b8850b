/*
 * Turns a transform by clips of several kinds that share one interface. Each clip creates a
 * behaviour that computes a rotation from the default one, a time and a space; the mixer stores
 * the default, applies the behaviour's answer to the target and can put the default back. Because
 * behaviours start from that stored rotation and not from the last frame's result, the same time
 * gives the same turn however often it is evaluated, as long as the transforms they refer to stay
 * put.
 */
#include "game/media/timeline/tracks/RotationTrack.h"

#include "engine/math/Math.h"
#include "game/media/timeline/tracks/TransformMixerBase.h"

namespace Corvane::World {
namespace {

class RotationTweenBehaviour : public BehaviourOf<RotationTweenClip>, public IRotationEvaluator {
  Quaternion EvaluateRotation(const Transform&, Quaternion defaultRotation, float time, Space) const override {
    const RotationTweenClip& clip = GetClip();
    // Blending the angles themselves keeps full turns: from z 0 to z 540, the halfway point is
    // 270, where a blend of quaternions would know only the final orientation.
    const Vector3 start = clip.useStartRotation ? clip.startRotation : ToEuler(defaultRotation);
    const Vector3 end = clip.useEndRotation ? clip.endRotation : ToEuler(defaultRotation);
    return FromEuler(LerpUnclamped(start, end, clip.interpolation.Evaluate(time)));
  }
};

class RotationAroundAxisBehaviour : public BehaviourOf<RotationAroundAxisClip>, public IRotationEvaluator {
  Quaternion EvaluateRotation(const Transform&, Quaternion defaultRotation, float time, Space) const override {
    const RotationAroundAxisClip& clip = GetClip();
    // The extra turn is multiplied on the right, which makes the axis one of the object's own. On
    // the left it would be an axis of the surrounding space.
    return LerpUnclamped(defaultRotation, defaultRotation * AngleAxis(clip.angle, clip.axis),
                         clip.interpolation.Evaluate(time));
  }
};

class RotationFollowTweenBehaviour : public BehaviourOf<RotationFollowTweenClip>, public IRotationEvaluator {
 public:
  RotationFollowTweenBehaviour(Ref<Transform> start, Ref<Transform> end) : _start(start), _end(end) {}

  Quaternion EvaluateRotation(const Transform&, Quaternion defaultRotation, float time, Space space) const override {
    // Both ends are read at each evaluation, so the tween keeps up with transforms that move while
    // it runs.
    return LerpUnclamped(_start ? space.GetRotation(*_start) : defaultRotation,
                         _end ? space.GetRotation(*_end) : defaultRotation, GetClip().interpolation.Evaluate(time));
  }

 private:
  Ref<Transform> _start;
  Ref<Transform> _end;
};

class RotationLookAtBehaviour : public BehaviourOf<RotationLookAtClip>, public IRotationEvaluator {
 public:
  explicit RotationLookAtBehaviour(Ref<Transform> lookAt) : _lookAt(lookAt) {}

  Quaternion EvaluateRotation(const Transform& transform, Quaternion defaultRotation, float time,
                              Space space) const override {
    // Without a transform to look at, the clip holds the default rotation.
    if (!_lookAt) return defaultRotation;
    // The direction runs from the object to its goal, and is worked out anew each time because
    // either may have moved.
    const Quaternion looking = LookRotation(space.GetPosition(*_lookAt) - space.GetPosition(transform));
    return LerpUnclamped(defaultRotation, looking, GetClip().interpolation.Evaluate(time));
  }

 private:
  Ref<Transform> _lookAt;
};

class RotationMixerBehaviour : public TransformMixerBase {
 public:
  RotationMixerBehaviour(Space space, bool resets) : _space(space), _resets(resets) {}

  void RevertChanges() override {
    // With Hold, _resets is false and the object keeps the last rotation it was given.
    if (_resets && _target) _space.SetRotation(*_target, _defaultRotation);
  }

 private:
  void TakeDefault(Transform& target) override { _defaultRotation = _space.GetRotation(target); }

  void Apply(Transform& target, int input) override {
    const IRotationEvaluator& clip = GetBehaviour<IRotationEvaluator>(input);
    const float time = GetInput(input)->GetNormalizedTime();
    // The default was read through the same _space that writes here; mixing local and world
    // rotations would turn any object whose parent is rotated.
    _space.SetRotation(target, clip.EvaluateRotation(target, _defaultRotation, time, _space));
  }

  Space _space;
  bool _resets;
  Quaternion _defaultRotation;
};

}  // namespace

Ref<PlayableBehaviourBase> RotationTweenClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<RotationTweenBehaviour>();
}

Ref<PlayableBehaviourBase> RotationAroundAxisClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<RotationAroundAxisBehaviour>();
}

Ref<PlayableBehaviourBase> RotationFollowTweenClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  // The references are resolved once, here, and the behaviour keeps the results. An end that
  // resolves to nothing falls back to the default rotation.
  return graph->Add<RotationFollowTweenBehaviour>(startRotation.Resolve(graph->GetResolver()),
                                                  endRotation.Resolve(graph->GetResolver()));
}

Ref<PlayableBehaviourBase> RotationLookAtClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<RotationLookAtBehaviour>(lookAtTransform.Resolve(graph->GetResolver()));
}

Ref<Playable> RotationTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  // Space asks whether it is local, hence the negation: useWorldTransform false gives IsLocal
  // true.
  return AddMixer<RotationMixerBehaviour>(graph, Space{!useWorldTransform},
                                          extrapolateBehaviour == RotationTrackExtrapolateBehaviour::Reset);
}

REGISTER(RotationClipBase)
REGISTER(RotationTweenClip)
REGISTER(RotationAroundAxisClip)
REGISTER(RotationFollowTweenClip)
REGISTER(RotationLookAtClip)
REGISTER(RotationTrack)

}  // namespace Corvane::World
