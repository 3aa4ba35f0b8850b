/*
 * Moves a particle system by hand to the time of the track's first weighted clip. Playing settles
 * the time mode and the seed, then ProcessFrame simulates, or stops the system where no clip has a
 * weight. Markers end in Reach, either from the graph's notifications or, in manual mode, from
 * ProcessEvents.
 */
#include "game/media/effects/ParticleTrack.h"

#include "engine/core/Clock.h"
#include "game/media/timeline/PlayableGraphController.h"
#include "game/media/timeline/tracks/MarkerMixer.h"

namespace Corvane::World {
namespace {

class ParticleMixerBehaviour : public MarkerMixer<ParticleEvent> {
 public:
  void RevertChanges() override { StopParticle(); }

  void OnNotify(Ref<Playable> origin, Ref<Marker> marker) override {
    // In manual mode ProcessEvents looks for the markers itself, so one that also came this way
    // could be applied twice.
    if (!_isManualMode) MarkerMixer::OnNotify(origin, marker);
  }

 private:
  void Playing() override {
    UpdateTimeMode();
    // A nested player plays and pauses in every frame.
    if (_isManualMode && _isInitialized) return;
    // One seed lasts for the whole play, so particles worked out anew after a jump match those
    // shown before it.
    _currentSeed = Clock::GetFrameCount();
    _isInitialized = false;
  }

  void GraphStopped() override {
    MarkerMixer::GraphStopped();
    _isInitialized = false;
    _previousTime = 0;
  }

  void UpdateTimeMode() {
    const auto player = GetGraph()->GetResolver().As<PlayableGraphController>();
    _isManualMode = GetGraph()->GetTimeUpdateMode() == TimeUpdateMode::Manual || (player && player->IsNestedSequence());
  }

  void ProcessFrame(const FrameData& frame, Ref<Object> bound) override {
    _particle = bound.As<ParticleSystem>();
    // At zero or negative speed the particles stay as they are, and no markers are looked for.
    if (!_particle || GetGraph()->GetRoot()->GetSpeed() <= 0) return;
    if (_isManualMode) ProcessEvents();
    if (GetInputCount() == 0) return;

    const int active = FindFirstWeighted();
    if (active >= 0) return Simulate(GetBehaviour<PlayableBehaviourBase>(active), frame);
    if (_isInitialized || _particle->IsPlaying()) StopParticle();
  }

  void Simulate(const PlayableBehaviourBase& clip, const FrameData& frame) {
    if (!std::exchange(_isInitialized, true)) {
      _particle->SetRandomSeed(_currentSeed);
      _particle->Simulate(0, true);
      _lastEvaluatedTime = 0;
    }

    const float time = static_cast<float>(clip.GetTime());
    // Clip times of 0.50 and then 0.53 give a step of 0.03. Going from 0.50 to 0.10, in a loop or
    // in another clip, gives a negative step, which counts as a jump.
    const float step = time - std::exchange(_lastEvaluatedTime, time);
    // Whoever drives a timeline by hand sets its time in every frame: going forward, that is no jump.
    const bool hasJumped = step < 0 || (!_isManualMode && (frame.IsSeek || frame.DeltaTime <= 0));
    if (!hasJumped) return _particle->Simulate(step, false);

    const bool holds = clip.ClipReference.As<ParticleClip>()->GetDontReset();
    // Starts over and runs up to the clip's time, or with GetDontReset adds nothing to the
    // particles there are.
    _particle->Simulate(holds ? 0 : time, !holds);
  }

  /// The engine tells no markers to a graph that is only evaluated.
  void ProcessEvents() {
    const double from = std::exchange(_previousTime, GetTime());
    for (const Ref<Marker>& marker : Track->GetMarkers()) {
      // The end is left out: going from 1.0 to 1.5, a marker at 1.5 waits for the next call and
      // fires once. Going backwards, the range is empty.
      if (marker->GetTime() >= from && marker->GetTime() < GetTime()) MarkerMixer::OnNotify(this, marker);
    }
  }

  void Reach(const ParticleEvent& marker) override {
    if (!_particle) return;
    marker.ApplyTo(_particle);
    if (HasWeightedInput()) _particle->Simulate(0, false);  // or it would also move on by itself in this frame
  }

  void StopParticle() {
    if (!_particle) return;
    _particle->Stop(ParticleStopBehaviour::StopEmittingAndClear);
    // Makes the next Simulate set the seed and start from zero again.
    _isInitialized = false;
  }

  Ref<ParticleSystem> _particle;
  int _currentSeed = 0;
  float _lastEvaluatedTime = 0;  // of the clip that has a weight
  double _previousTime = 0;
  bool _isInitialized = false;
  bool _isManualMode = false;
};

}  // namespace

void ParticleEvent::ApplyTo(Ref<ParticleSystem> particle) const {
  switch (eventAction) {
    case ParticleEventAction::Play:
      return particle->Play();
    case ParticleEventAction::Stop:
      return particle->Stop(stopBehaviour);
  }
  throw OutOfRangeError();
}

Ref<Playable> ParticleTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<ParticleMixerBehaviour>(graph);
}

REGISTER(ParticleClip)
REGISTER(ParticleEvent)
REGISTER(ParticleTrack)

}  // namespace Corvane::World
