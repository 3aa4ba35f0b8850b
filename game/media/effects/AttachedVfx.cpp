/*
 * Lets particle systems and timelines serve as effects of one kind, which start, stop and report
 * their own end through OnStoppedPlaying. Initialize must run before Play or Stop, because it
 * finds the component that does the playing and connects to its end.
 */
#include "game/media/effects/AttachedVfx.h"

#include "engine/core/Frame.h"
#include "engine/particles/ParticleSystem.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void AttachedVfx::ParentTo(Ref<Transform> parent) {
  _parent = parent;
  // With local values kept, an effect whose local position is 1 up stands 1 above each parent it
  // is given.
  GetTransform()->SetParent(parent, Keep::LocalValues);
}

void AttachedParticleVfx::OnInitialize() {
  if (!_particleSystem) _particleSystem = RequireComponent<ParticleSystem>();
  // Asks the particle system to report its end, which the handler connected next passes on.
  _particleSystem->SetStopAction(ParticleStopAction::Callback);
  _stopped = _particleSystem->OnStopped.Add(this, [this] { OnStoppedPlaying.Raise(); });
}

void AttachedParticleVfx::Play() { _particleSystem->Play(); }

void AttachedParticleVfx::Stop() {
  // Ends only the emission; particles already in the air live on unless the field asks to clear
  // them.
  _particleSystem->StopEmitting();
  if (_clearParticlesOnStop) _particleSystem->Clear();
}

void AttachedTimelineDirectorVfx::OnInitialize() {
  if (!_timelineDirector) _timelineDirector = RequireComponent<TimelineDirector>();
  _completed = _timelineDirector->GetPlayer()->Completed.Add(this, [this](auto&) { OnStoppedPlaying.Raise(); });
}

void AttachedTimelineDirectorVfx::Play() { _timelineDirector->PlayFromStart(); }

void AttachedTimelineDirectorVfx::Stop() { _timelineDirector->Stop(); }

Shared<AttachedVfxEventBus> AttachedVfxEventBus::Instance() {
  // Made on first use. The game's reset puts a new bus in its place, so a pointer kept across it
  // leads to the former one.
  if (!_instance) Initialize();
  return _instance;
}

REGISTER(AttachedVfx)
REGISTER(AttachedParticleVfx)
REGISTER(AttachedTimelineDirectorVfx)
ON_RESET(Game, &AttachedVfxEventBus::Initialize)

}  // namespace Corvane::World
