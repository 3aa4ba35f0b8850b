/*
 * Runs particles in step with a timeline. In each frame the mixer looks for the first weighted
 * clip that yields a particle system, places that system at the bound transform plus the clip's
 * offset and simulates it. The clip decides whether the particles are the scene's own or a fresh
 * copy, and so also what is left to do when the mixer lets go of them.
 */
#include "game/media/effects/AttachedParticleTrack.h"

#include "engine/scene/Template.h"

namespace Corvane::World {
namespace {

class AttachedParticleMixerBehaviour : public MixerBehaviourBase {
 public:
  void RevertChanges() override { DestroyObsoleteParticle(); }

 private:
  void ProcessFrame(const FrameData& frame, Ref<Object> bound) override {
    // When its object goes, the particles finish where that was.
    if (const Ref<Transform> anchor = bound.As<Transform>()) _anchorPosition = anchor->GetPosition();

    for (int i = 0; i < GetInputCount(); ++i) {
      if (GetInputWeight(i) <= 0) continue;
      const auto& input = GetBehaviour<PlayableBehaviourBase>(i);
      const Ref<IAttachedParticleClip> clip = input.ClipReference.As<IAttachedParticleClip>();
      // The old particles go before the new clip is bound, since binding overwrites the owner that
      // has to dispose of them.
      if (clip != _particleOwner) DestroyObsoleteParticle();
      // A clip without particles is passed over in favour of the next weighted one.
      if (!_particle && !TryBindParticle(clip)) continue;

      Place();
      // While time runs, the particles advance by the frame's step at the graph's speed: 0.02
      // seconds at speed 2 make 0.04. Without a positive step, as when the timeline is held or set
      // to another time, they are simulated afresh up to the clip's own time.
      if (frame.DeltaTime > 0) return _particle->Simulate(frame.DeltaTime * GetGraph()->GetRoot()->GetSpeed(), false);
      return _particle->Simulate(static_cast<float>(input.GetTime()), true);
    }
    DestroyObsoleteParticle();
  }

  bool TryBindParticle(Ref<IAttachedParticleClip> clip) {
    _particle = clip->GetParticle(GetGraph()->GetResolver());
    _particleOwner = clip;
    if (!_particle) return false;

    Place();
    // With a fixed seed, simulating to the same time again gives the same particles.
    _particle->SetRandomSeed(0);
    _particle->Simulate(0, true);
    return true;
  }

  void Place() { _particle->GetTransform()->SetPosition(_anchorPosition + _particleOwner->GetParticleOffset()); }

  void DestroyObsoleteParticle() {
    // Emptied first, so a further call, such as RevertChanges after the last clip has ended, does
    // nothing.
    const Ref<ParticleSystem> particle = std::exchange(_particle, nullptr);
    if (!particle) return;
    particle->Stop(ParticleStopBehaviour::StopEmittingAndClear);
    if (_particleOwner) _particleOwner->DisposeParticle(GetGraph()->GetResolver(), particle);
  }

  Ref<ParticleSystem> _particle;
  Ref<IAttachedParticleClip> _particleOwner;
  Vector3 _anchorPosition;
};

}  // namespace

Ref<ParticleSystem> AttachedParticleClip::GetParticle(Shared<IReferenceResolver> resolver) const {
  const Ref<ParticleSystem> particle = particleReference.Resolve(resolver);
  // Particles that already stand in the scene are used as they are; only a template is copied.
  if (!particle || !particle->GetOwner()->IsPartOfTemplate()) return particle;
  return Instantiate(particle, parent.Resolve(resolver));
}

void AttachedParticleClip::DisposeParticle(Shared<IReferenceResolver> resolver, Ref<ParticleSystem> particle) const {
  // Whatever differs from the clip's own reference must be a copy from GetParticle and is
  // destroyed. The scene's own system stays, merely stopped and cleared by the mixer.
  if (particle && particle != particleReference.Resolve(resolver)) Destroy(particle->GetOwner());
}

Ref<Playable> AttachedParticleTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<AttachedParticleMixerBehaviour>(graph);
}

REGISTER(AttachedParticleClip)
REGISTER(AttachedParticleTrack)

}  // namespace Corvane::World
