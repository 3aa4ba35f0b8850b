/*
 * These tags drive or watch the player that a timeline director gives out: one picks a timeline by
 * condition, one turns the Completed signal into authored calls, and one starts at a random time.
 * They share no state and ask the director for its player whenever they need it.
 */
#include "game/Gameplay/reactions/TimelineReactions.h"

#include "engine/math/Random.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void ConditionalTimelinePlayer::Invoke(Ref<PropComponent> otherProp) {
  if (!otherProp || !_timelinesWithConditions) return;
  for (const TimelineWithCondition& entry : _timelinesWithConditions) {
    // The first entry that passes ends the search, so the order of the list is the priority. When
    // none passes, nothing is played.
    if (Passes(entry._condition, GetProp(), otherProp)) return entry._timelineDirector->GetPlayer()->PlayFromStart();
  }
}

void TimelineCompletedActionComponent::Enabled() {
  if (!_timelineDirector) return;
  // The connection is kept so that Disabled can cut it; enabling the tag again makes a new one.
  _completed = _timelineDirector->GetPlayer()->Completed.Add(this, [this](auto&) { _onTimelineCompleted.Raise(); });
}

void StartTimelineDirectorWithRandomTime::HandleStateEntered() {
  // Only a paused player goes on from its place. One in another state, even if it is playing,
  // jumps to a new random time.
  _timelineDirector->GetPlayer()->GetState() == GraphPlaybackState::Paused ? Unpause() : PlayWithRandomTime();
}

void StartTimelineDirectorWithRandomTime::PlayWithRandomTime() {
  const Shared<ITimelineDirector> player = _timelineDirector->GetPlayer();
  player->SetTime(Random::Range(0, static_cast<float>(player->GetDuration())));
  player->Play();
}

void StartTimelineDirectorWithRandomTime::Unpause() { _timelineDirector->GetPlayer()->Play(); }

REGISTER(TimelineWithCondition)
REGISTER(ConditionalTimelinePlayer, &ConditionalTimelinePlayer::Invoke)
REGISTER(TimelineCompletedActionComponent)
REGISTER(StartTimelineDirectorWithRandomTime, &StartTimelineDirectorWithRandomTime::HandleStateEntered,
         &StartTimelineDirectorWithRandomTime::PlayWithRandomTime, &StartTimelineDirectorWithRandomTime::Unpause)

}  // namespace Corvane::World
