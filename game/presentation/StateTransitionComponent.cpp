/*
 * Picks a timeline by state name, plays it from the start and answers how long the caller should
 * wait. The one-shot settings are taken out before playing, so a call uses them up even when it
 * plays nothing.
 */
#include "game/presentation/StateTransitionComponent.h"

#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

float StateTransitionComponent::PlayTransitionIn(std::string_view fromStateName) {
  return PlayTransition(GetDirector(fromStateName, _defaultTransitionIn, _transitionsIn), std::exchange(_nextIn, {}));
}

float StateTransitionComponent::PlayTransitionOut(std::string_view nextStateName) {
  // Only the duration goes here; an override or a skip set for the next transition in survives the
  // way out.
  _nextIn.Duration = 0;
  return PlayTransition(GetDirector(nextStateName, _defaultTransitionOut, _transitionsOut),
                        std::exchange(_nextOut, {}));
}

Ref<TimelineDirector> StateTransitionComponent::GetDirector(std::string_view stateName,
                                                            Ref<TimelineDirector> defaultTransition,
                                                            const List<TransitionEntry>& transitions) {
  for (const TransitionEntry& entry : transitions) {
    // The first entry for a name wins, so a later duplicate is not reached.
    if (entry._stateName == stateName) return entry._timelineDirector;
  }
  return defaultTransition;
}

float StateTransitionComponent::PlayTransition(Ref<TimelineDirector> usual, OneShot next) {
  const Ref<TimelineDirector> director = next.Override ? next.Override : usual;
  // A skip beats an override.
  if (next.Skip || !director) return 0;
  _latest = director;

  const Shared<ITimelineDirector> player = director->GetPlayer();
  player->PlayFromStart();
  // The override changes the wait and not the playback: with 0.5 on a timeline of 2 seconds, the
  // caller gets 0.5 while the timeline plays on at its own pace.
  return next.Duration > 0 ? next.Duration : static_cast<float>(player->GetDuration());
}

// Reaches the defaults and the listed entries; a one-shot override is stopped only if it is one of
// them.
void StateTransitionComponent::StopAllTransitions() {
  StopTransitions(_defaultTransitionIn, _transitionsIn);
  StopTransitions(_defaultTransitionOut, _transitionsOut);
}

void StateTransitionComponent::StopTransitions(Ref<TimelineDirector> defaultTransition,
                                               const List<TransitionEntry>& transitions) {
  if (defaultTransition) defaultTransition->GetPlayer()->Stop();
  for (const TransitionEntry& entry : transitions) {
    if (entry._timelineDirector) entry._timelineDirector->GetPlayer()->Stop();
  }
}

REGISTER(TransitionEntry)
REGISTER(StateTransitionComponent)

}  // namespace Corvane::World
