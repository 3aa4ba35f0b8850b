#pragma once

#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// A clip that brings a particle system.
class IAttachedParticleClip {
 public:
  /// May be none.
  virtual Ref<ParticleSystem> GetParticle(Shared<IReferenceResolver> resolver) const = 0;
  /// Along the world's axes.
  virtual Vector3 GetParticleOffset() const = 0;
  virtual void DisposeParticle(Shared<IReferenceResolver> resolver, Ref<ParticleSystem> particle) const = 0;

 protected:
  ~IAttachedParticleClip() = default;
};

/// Shows a particle system of the scene, or a copy of a template that lasts as long as the clip.
class AttachedParticleClip : public TimelineClipBase, public IAttachedParticleClip {
 public:
  Ref<ParticleSystem> GetParticle(Shared<IReferenceResolver> resolver) const override;
  Vector3 GetParticleOffset() const override { return _offset; }
  void DisposeParticle(Shared<IReferenceResolver> resolver, Ref<ParticleSystem> particle) const override;

  bool CanExtrapolate() const override { return false; }
  bool CanEase() const override { return false; }

 private:
  ExposedReference<ParticleSystem> particleReference;
  Vector3 _offset;
  ExposedReference<Transform> parent;  // of a template's copy

  FIELDS(TimelineClipBase, particleReference, _offset, parent)
};

/// Keeps the particles of its first clip that has a weight at its transform, in step with the timeline.
class AttachedParticleTrack : public TrackOf<Transform, IAttachedParticleClip, AttachedParticleClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
