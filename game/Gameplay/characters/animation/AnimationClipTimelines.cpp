/*
 * Finds the timeline that a character's table gives for a clip event, by going through the entries
 * in order, and plays it from the start when one matches.
 */
#include "game/Gameplay/characters/animation/AnimationClipTimelines.h"

#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

bool AnimationClipTimelines::TryGetAnimationClipTimeline(Ref<AnimationClipTimelineEvent> event,
                                                         Ref<TimelineDirector>& timelineDirector) const {
  // Cleared first, so that after a miss the caller doesn't keep a director from an earlier lookup.
  timelineDirector = nullptr;
  for (const AnimationClipTimeline& entry : _animationClipTimelines) {
    if (entry._event != event) continue;
    timelineDirector = entry._timelineDirector;
    return true;
  }
  return false;
}

void AnimationClipTimelines::TryExecuteEvent(Ref<AnimationClipTimelineEvent> event) const {
  if (Ref<TimelineDirector> director; TryGetAnimationClipTimeline(event, director)) director->PlayFromStart();
}

REGISTER(AnimationClipTimelineEvent)
REGISTER(AnimationClipTimeline)
REGISTER(AnimationClipTimelines)

}  // namespace Corvane::World
