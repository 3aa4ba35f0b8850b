#pragma once

#include "engine/particles/ParticleSystem.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

ENUM(ParticleEventAction, Play, Stop);

class ParticleClip : public TimelineClipBase {
 public:
  /// After a jump the particles stay as they are, instead of being worked out anew.
  bool GetDontReset() const { return dontReset; }
  bool CanExtrapolate() const override { return false; }
  bool CanEase() const override { return false; }

 private:
  bool dontReset = false;

  FIELDS(TimelineClipBase, dontReset)
};

/// Starts or stops the emission within a clip.
class ParticleEvent : public Marker {
 public:
  void ApplyTo(Ref<ParticleSystem> particle) const;
  bool IsRetroactive() const override { return true; }

 private:
  ParticleEventAction eventAction = ParticleEventAction::Play;
  ParticleStopBehaviour stopBehaviour = ParticleStopBehaviour::StopEmitting;

  FIELDS(Marker, eventAction, stopBehaviour)
};

/// Moves a particle system in step with the timeline. Within one play, one time always shows the same particles.
class ParticleTrack : public TrackOf<ParticleSystem, ParticleClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
