/*
 * Forwards playback calls to the player of a TimelineDirector. The player is asked for at each
 * call and not kept, so the calls after a rebuild go to whichever one the director then gives.
 */
#include "game/presentation/widgets/TimelineDirectorHelper.h"

#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

// Uses the director unchecked, so each caller tests it first.
Shared<ITimelineDirector> TimelineDirectorHelper::GetPlayer(bool rebuild) const {
  return rebuild ? _timelineDirector->BuildPlayer() : _timelineDirector->GetPlayer();
}

void TimelineDirectorHelper::Play() {
  if (_timelineDirector) GetPlayer()->Play();
}

void TimelineDirectorHelper::Pause() {
  if (_timelineDirector) GetPlayer()->Pause();
}

void TimelineDirectorHelper::Stop() {
  if (_timelineDirector) GetPlayer()->Stop();
}

void TimelineDirectorHelper::PlayFromStart(bool rebuildPlayer) {
  if (_timelineDirector) GetPlayer(rebuildPlayer)->PlayFromStart();
}

void TimelineDirectorHelper::PlayFromStartIfStopped() {
  // A player in another state, such as paused, is left as it is.
  if (_timelineDirector && GetPlayer()->GetState() == GraphPlaybackState::Stopped) PlayFromStart();
}

void TimelineDirectorHelper::PlayFromStartIfCompleted() {
  // Needs no test of its own, since GetHasCompleted is false without a director.
  if (GetHasCompleted()) PlayFromStart();
}

void TimelineDirectorHelper::PlayLastFrame(bool rebuildPlayer) {
  if (!_timelineDirector) return;

  // Fetched once and held, because a second call with the rebuild flag would build another player,
  // and the time would be set on one and Play called on the other.
  const Shared<ITimelineDirector> player = GetPlayer(rebuildPlayer);
  player->SetTime(player->GetDuration());
  player->Play();
}

bool TimelineDirectorHelper::GetHasCompleted() const {
  if (!_timelineDirector) return false;

  const Shared<ITimelineDirector> player = GetPlayer();
  // A stopped player counts wherever its time stands, so PlayFromStartIfCompleted also restarts
  // one that was stopped halfway.
  return player->GetState() == GraphPlaybackState::Stopped || player->GetTime() == player->GetDuration();
}

Connection TimelineDirectorHelper::RegisterPlayerCompletedHandler(PlayerHandler handler) {
  return _timelineDirector ? GetPlayer()->Completed.Add(std::move(handler)) : Connection();
}

// Hangs on the director and not on a player, so it outlasts a rebuild; from this handler a caller
// can add a Completed handler to each new player.
Connection TimelineDirectorHelper::RegisterPlayerCreatedHandler(PlayerHandler handler) {
  return _timelineDirector ? _timelineDirector->OnPlayerCreated.Add(std::move(handler)) : Connection();
}

// The casts pick the overloads without arguments, as the bare names would be ambiguous.
REGISTER(TimelineDirectorHelper, &TimelineDirectorHelper::Play, &TimelineDirectorHelper::Pause,
         &TimelineDirectorHelper::Stop,
         static_cast<void (TimelineDirectorHelper::*)()>(&TimelineDirectorHelper::PlayFromStart),
         &TimelineDirectorHelper::PlayFromStartIfStopped, &TimelineDirectorHelper::PlayFromStartIfCompleted,
         static_cast<void (TimelineDirectorHelper::*)()>(&TimelineDirectorHelper::PlayLastFrame))

}  // namespace Corvane::World
