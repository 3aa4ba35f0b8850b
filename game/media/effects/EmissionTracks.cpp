#include "game/media/effects/EmissionTracks.h"

namespace Corvane::World {
namespace {

template <class Target, auto IsEmitting, auto SetEmitting>
class EmissionMixerBehaviour : public MixerBehaviourBase {
 public:
  EmissionMixerBehaviour(Ref<Object> target, PostPlaybackState state)
      : _target(target.As<Target>()), _postPlaybackState(state) {}

  void RevertChanges() override {
    if (!_target || !_initialState) return;
    if (auto state = ChooseStateAfterPlayback(_postPlaybackState, *_initialState)) ((*_target).*SetEmitting)(*state);
  }

 private:
  void ProcessFrame(const FrameData&, Ref<Object>) override {
    if (!_target) return;
    if (!_initialState) _initialState = ((*_target).*IsEmitting)();
    ((*_target).*SetEmitting)(HasWeightedInput());
  }

  void GraphStopped() override { RevertChanges(); }

  Ref<Target> _target;
  PostPlaybackState _postPlaybackState;
  std::optional<bool> _initialState;
};

}  // namespace

Ref<Playable> ParticleSystemEmissionActivationTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer =
      EmissionMixerBehaviour<ParticleSystem, &ParticleSystem::GetEmissionEnabled, &ParticleSystem::SetEmissionEnabled>;
  return AddMixer<Mixer>(graph, FindBinding(graph), postPlaybackState);
}

Ref<Playable> TrailRendererEmissionActivationTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer = EmissionMixerBehaviour<TrailRenderer, &TrailRenderer::IsEmitting, &TrailRenderer::SetIsEmitting>;
  return AddMixer<Mixer>(graph, FindBinding(graph), postPlaybackState);
}

REGISTER(EmissionActivationClip)
REGISTER(ParticleSystemEmissionActivationTrack)
REGISTER(TrailRendererEmissionActivationTrack)

}  // namespace Corvane::World
