/*
 * Raises each clip's event when playback enters the clip. The mixer passes every frame to its
 * clips, and each clip keeps a flag that holds it to one event until its weight drops to zero or
 * the graph stops.
 */
#include "game/media/timeline/tracks/EventsTrack.h"

namespace Corvane::World {
namespace {

class EventsTrackBehaviour : public BehaviourOf<EventsTrackClip> {
 public:
  /// A frame that only shows where a play waits or was left raises nothing.
  void Follow(const FrameData& frame) {
    if (GetWeight() <= 0) return Rearm();
    // IsPlaying is tested first, so a frame that isn't playing leaves the flag unset and the event
    // still to come.
    if (!frame.IsPlaying || std::exchange(_isTriggered, true)) return;
    if (GetClip().trackEvent) GetClip().trackEvent->Trigger(GetClip());
  }

 private:
  void GraphStopped() override { Rearm(); }
  void Rearm() { _isTriggered = false; }

  bool _isTriggered = false;
};

class EventsTrackMixerBehaviour : public Playable {
  void ProcessFrame(const FrameData& frame, Ref<Object>) override {
    const Ref<PlayableGraph> graph = GetGraph();
    const unsigned revision = graph->GetRevision();
    // A triggered event can change the graph during this walk, so a new revision ends it.
    for (int i = 0; i < GetInputCount() && graph && graph->GetRevision() == revision; ++i) {
      GetInput(i).As<EventsTrackBehaviour>()->Follow(frame);
    }
  }
};

}  // namespace

Ref<PlayableBehaviourBase> EventsTrackClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<EventsTrackBehaviour>();
}

Ref<Playable> EventsTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return graph->Add<EventsTrackMixerBehaviour>();
}

REGISTER(EventBaseConfig)
REGISTER(EventsTrackClip)
REGISTER(EventsTrack)
REGISTER(EventConfig)
REGISTER(EventFloatConfig)
REGISTER(EventIntConfig)
REGISTER(EventObjectConfig)
REGISTER(EventStringConfig)

}  // namespace Corvane::World
