#pragma once

// Tracks that let something emit while one of their clips has a weight. They are reverted at every stop.

#include "engine/particles/ParticleSystem.h"
#include "engine/particles/TrailRenderer.h"
#include "game/media/timeline/tracks/SwitchTracks.h"

namespace Corvane::World {

class EmissionActivationClip : public TimelineClipBase {
  FIELDS(TimelineClipBase)
};

class ParticleSystemEmissionActivationTrack : public TrackOf<ParticleSystem, EmissionActivationClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  PostPlaybackState postPlaybackState = PostPlaybackState::Revert;

  FIELDS(TrackAssetBase, postPlaybackState)
};

class TrailRendererEmissionActivationTrack : public TrackOf<TrailRenderer, EmissionActivationClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  PostPlaybackState postPlaybackState = PostPlaybackState::Revert;

  FIELDS(TrackAssetBase, postPlaybackState)
};

}  // namespace Corvane::World
