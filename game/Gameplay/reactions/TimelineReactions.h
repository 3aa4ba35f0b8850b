#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class TimelineWithCondition : public Record {
 public:
  Shared<PropInteractionCondition> _condition;
  Ref<TimelineDirector> _timelineDirector;

  FIELDS(Record, _condition, _timelineDirector)
};

/// Plays the first timeline whose condition accepts the other prop.
class ConditionalTimelinePlayer : public PropTag {
 public:
  void Invoke(Ref<PropComponent> otherProp);

 private:
  List<TimelineWithCondition> _timelinesWithConditions;

  FIELDS(PropTag, _timelinesWithConditions)
};

/// Makes its calls whenever a timeline completes, while it is enabled.
class TimelineCompletedActionComponent : public Component {
 protected:
  void Enabled() override;
  void Disabled() override { _completed.Disconnect(); }

 private:
  Ref<TimelineDirector> _timelineDirector;
  AuthoredEvent<> _onTimelineCompleted;

  Connection _completed;

  FIELDS(Component, _timelineDirector, _onTimelineCompleted)
};

/// Starts a loop somewhere in its middle, so that several of a kind don't move in step.
class StartTimelineDirectorWithRandomTime : public Component {
 public:
  /// One that is paused goes on where it stands.
  void HandleStateEntered();
  void PlayWithRandomTime();
  void Unpause();

 private:
  Ref<TimelineDirector> _timelineDirector;

  FIELDS(Component, _timelineDirector)
};

}  // namespace Corvane::World
