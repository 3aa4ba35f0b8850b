/*
 * Drives a bound TweenTrack from its clips: the mixer turns each weighted clip's time into
 * progress, and the TweenTrack hands the blended value to its listener.
 */
#include "game/media/timeline/tracks/TweenValueTrack.h"

namespace Corvane::World {
namespace {

class TweenValueTrackMixerBehaviour : public MixerBehaviourBase {
 public:
  void RevertChanges() override {}

 private:
  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    const Ref<TweenTrack> value = bound.As<TweenTrack>();
    // With nothing suitable bound the loop ends at once. Where several clips have a weight, each
    // calls the listener in input order, so the last value is the one that stays.
    for (int i = 0; value && i < GetInputCount(); ++i) {
      if (GetInputWeight(i) <= 0) continue;
      const auto& input = GetBehaviour<PlayableBehaviourBase>(i);
      value->InterpolateValue(input.ClipReference.As<TweenValueTrackClip>()->GetProgress(input.GetNormalizedTime()));
    }
  }
};

}  // namespace

Ref<Playable> TweenValueTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<TweenValueTrackMixerBehaviour>(graph);
}

REGISTER(TweenTrack)
REGISTER(FloatTweenTrack)
REGISTER(Vector2TweenTrack)
REGISTER(Vector3TweenTrack)
REGISTER(ColorTweenTrack)
REGISTER(TweenValueTrackClip)
REGISTER(TweenValueTrack)

}  // namespace Corvane::World
