#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class TimelineDirector;

/// The transition for one particular state. Without a director there is none for it, whatever the default.
struct TransitionEntry : Record {
  std::string _stateName;
  Ref<TimelineDirector> _timelineDirector;

  FIELDS(Record, _stateName, _timelineDirector)
};

/// A screen's timelines for coming in and going out, chosen by the state that it comes from or goes to.
class StateTransitionComponent : public Component {
 public:
  /// Both answer the seconds to wait; 0 when nothing plays.
  float PlayTransitionIn(std::string_view fromStateName);
  float PlayTransitionOut(std::string_view nextStateName);
  void StopAllTransitions();
  /// Whether no other transition has played since. One that waits for something asks before it goes on: the screen may
  /// have come in anew meanwhile, and another may lie over it. What comes without one changes nothing.
  bool IsLatest(Ref<TimelineDirector> transition) const { return _latest == transition; }

  Ref<TimelineDirector> GetDefaultTransitionIn() const { return _defaultTransitionIn; }
  Ref<TimelineDirector> GetDefaultTransitionOut() const { return _defaultTransitionOut; }

  // Each of these holds for the next transition only. A transition out also clears the duration.
  Ref<TimelineDirector> GetNextTransitionInOverride() const { return _nextIn.Override; }
  void SetNextTransitionInOverride(Ref<TimelineDirector> director) { _nextIn.Override = director; }
  Ref<TimelineDirector> GetNextTransitionOutOverride() const { return _nextOut.Override; }
  void SetNextTransitionOutOverride(Ref<TimelineDirector> director) { _nextOut.Override = director; }
  bool GetSkipNextTransitionIn() const { return _nextIn.Skip; }
  void SetSkipNextTransitionIn(bool skip) { _nextIn.Skip = skip; }
  bool GetSkipNextTransitionOut() const { return _nextOut.Skip; }
  void SetSkipNextTransitionOut(bool skip) { _nextOut.Skip = skip; }
  float GetTransitionInDurationOverride() const { return _nextIn.Duration; }
  void SetTransitionInDurationOverride(float seconds) { _nextIn.Duration = seconds; }

 private:
  struct OneShot {
    Ref<TimelineDirector> Override;
    bool Skip = false;
    float Duration = 0;  // counts when above 0
  };

  static Ref<TimelineDirector> GetDirector(std::string_view stateName, Ref<TimelineDirector> defaultTransition,
                                           const List<TransitionEntry>& transitions);
  float PlayTransition(Ref<TimelineDirector> usual, OneShot next);
  static void StopTransitions(Ref<TimelineDirector> defaultTransition, const List<TransitionEntry>& transitions);

  Ref<TimelineDirector> _defaultTransitionIn;
  Ref<TimelineDirector> _defaultTransitionOut;
  List<TransitionEntry> _transitionsIn;
  List<TransitionEntry> _transitionsOut;

  OneShot _nextIn;
  OneShot _nextOut;
  Ref<TimelineDirector> _latest;

  FIELDS(Component, _defaultTransitionIn, _defaultTransitionOut, _transitionsIn, _transitionsOut)
};

}  // namespace Corvane::World
