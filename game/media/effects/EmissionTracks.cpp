/*
 * Builds the mixers that switch the emission of a particle system or a trail by the clips of a
 * track. Both methods hand a getter and a setter to the same SwitchMixerBehaviour template, so
 * just the bound component differs.
 */
#include "game/media/effects/EmissionTracks.h"

namespace Corvane::World {

Ref<Playable> ParticleSystemEmissionActivationTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer =
      SwitchMixerBehaviour<ParticleSystem, &ParticleSystem::GetEmissionEnabled, &ParticleSystem::SetEmissionEnabled>;
  return AddMixer<Mixer>(graph, FindBinding(graph), postPlaybackState);
}

Ref<Playable> TrailRendererEmissionActivationTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer = SwitchMixerBehaviour<TrailRenderer, &TrailRenderer::IsEmitting, &TrailRenderer::SetIsEmitting>;
  return AddMixer<Mixer>(graph, FindBinding(graph), postPlaybackState);
}

REGISTER(EmissionActivationClip)
REGISTER(ParticleSystemEmissionActivationTrack)
REGISTER(TrailRendererEmissionActivationTrack)

}  // namespace Corvane::World
