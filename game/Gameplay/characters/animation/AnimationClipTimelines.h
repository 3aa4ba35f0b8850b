#pragma once

#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class TimelineDirector;

/// A moment of a clip at which an effect plays. It holds no data: others refer to it.
class AnimationClipTimelineEvent : public Asset {
  FIELDS(Asset)
};

/// The effect of one such moment.
struct AnimationClipTimeline : Record {
  Ref<AnimationClipTimelineEvent> _event;
  Ref<TimelineDirector> _timelineDirector;

  FIELDS(Record, _event, _timelineDirector)
};

/// Clips are shared and effects are not: this is one character's table from the first to the second.
class AnimationClipTimelines : public Component {
 public:
  /// The first entry of the event counts.
  bool TryGetAnimationClipTimeline(Ref<AnimationClipTimelineEvent> event,
                                   Ref<TimelineDirector>& timelineDirector) const;
  /// Plays its effect from the start, if it has one.
  void TryExecuteEvent(Ref<AnimationClipTimelineEvent> event) const;

 private:
  List<AnimationClipTimeline> _animationClipTimelines;

  FIELDS(Component, _animationClipTimelines)
};

}  // namespace Corvane::World
