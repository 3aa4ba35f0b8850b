/*
 * Applies a chosen end state to the director on the same object. Created finds the director,
 * Enabled listens for its stop, and Disabled ends that listening and applies the behaviour for
 * disabling.
 */
#include "game/media/timeline/TimelinePlaybackComponent.h"

namespace Corvane::World {

void PlayableDirectorExtensions::StopAndReset(Ref<PlayableDirector> director) {
  director->SetTime(0);
  director->SetInitialTime(0);
  director->Evaluate();
  director->Stop();
}

void TimelinePlaybackComponent::Created() {
  timeline = GetComponent<PlayableDirector>();
  if (!timeline) throw NullReferenceError("TimelinePlaybackComponent needs a timeline component.");
}

void TimelinePlaybackComponent::Enabled() {
  if (timeline) _stopped = timeline->Stopped.Add(this, [this] { Apply(behaviourOnStop); });
}

void TimelinePlaybackComponent::Disabled() {
  // Must come first: StopAndReset stops the director, which would otherwise also apply
  // behaviourOnStop, and that may be Destroy.
  _stopped.Disconnect();
  if (!timeline) return;
  if (behaviourOnDisable == PlaybackStopBehaviour::ForceFirstFrame) {
    PlayableDirectorExtensions::StopAndReset(timeline);
  } else {
    Apply(behaviourOnDisable);
  }
}

void TimelinePlaybackComponent::Apply(PlaybackStopBehaviour behaviour) {
  switch (behaviour) {
    case PlaybackStopBehaviour::None:
      return;
    case PlaybackStopBehaviour::ForceFirstFrame:
    case PlaybackStopBehaviour::ForceLastFrame:
      // With a duration of 5, the last frame is shown at 5 and the first at 0.
      timeline->SetTime(behaviour == PlaybackStopBehaviour::ForceLastFrame ? timeline->GetDuration() : 0);
      return timeline->Evaluate();
    case PlaybackStopBehaviour::Destroy:
      return Engine::Destroy(GetOwner());
  }
}

REGISTER(TimelinePlaybackComponent)

}  // namespace Corvane::World
