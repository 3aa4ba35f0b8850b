/*
 * Builds, caches and disposes the player of one timeline. GetPlayer builds on demand, and
 * BuildPlayer first disposes the cached player, then copies the serialized settings to the new one
 * and announces it. Later changes to those settings reach a player only when it is built again.
 */
#include "game/media/timeline/TimelineDirector.h"

#include "game/media/timeline/DummyPlayableGraphController.h"
#include "game/media/timeline/PlayableGraphController.h"

namespace Corvane::World {

Shared<ITimelineDirector> TimelineDirector::GetPlayer() { return cachedPlayer ? cachedPlayer : BuildPlayer(); }

Shared<ITimelineDirector> TimelineDirector::BuildPlayer() {
  DestroyPlayer();
  if (cachedPlayer) return cachedPlayer;  // an object that the revert has switched has built one

  Shared<ITimelineDirector> player;
  if (timelineBinder->GetTimelineAsset()) {
    player = PlayableGraphController::Create(timelineBinder, GetOwner(), updateMode);
  } else {
    // When a place is left, its timelines end before its props, some of which still play one.
    const bool hasEnded = timelineBinder->GetTimelineAsset().IsSet();
    if (!hasEnded) Log::Warning("Cannot build player with a null timeline asset");
    player = MakeShared<DummyPlayableGraphController>();
  }

  // Cached before the handlers run, so that one that calls GetPlayer gets this player and does not
  // build another.
  cachedPlayer = player;
  player->SetWrapMode(wrapMode);
  player->SetTimeUpdateMode(updateMode);
  player->SetStopBehaviour(stopBehaviour);
  player->SetDestroyBehaviour(destroyBehaviour);
  OnPlayerCreated.Raise(player);
  return player;
}

void TimelineDirector::DestroyPlayer() {
  const Shared<ITimelineDirector> player = cachedPlayer;
  if (!player) return;

  player->Dispose();
  OnPlayerDestroyed.Raise(player);
  // Clears only the player disposed here. One that took its place meanwhile stays cached, and
  // BuildPlayer returns it.
  if (cachedPlayer == player) cachedPlayer = nullptr;
}

void TimelineDirector::SetTrackBinding(std::string_view trackName, Ref<Object> object) {
  const Ref<TimelineAsset> timeline = timelineBinder->GetTimelineAsset();
  if (!timeline) throw NullReferenceError("Cannot set binding without a timeline asset");

  for (const Ref<TrackAsset>& track : timeline->GetOutputTracks()) {
    // The loop goes on after a match, since tracks can share a name. A name without a track
    // changes nothing and raises no error.
    if (track->GetName() == trackName) timelineBinder->SetGenericBinding(track, object);
  }
}

void TimelineDirector::Created() {
  if (!playOnAwake) return;
  // One end above zero is enough: a range of 0 to 2 draws a delay, while 0 to 0 plays at once.
  if (playOnAwakeDelay.GetMin() > 0 || playOnAwakeDelay.GetMax() > 0) {
    GetPlayer()->PlayWithDelay(playOnAwakeDelay.RandomValue());
  } else {
    GetPlayer()->Play();
  }
}

void TimelineDirector::Disabled() {
  // Read from the cache and not by GetPlayer, so that disabling never builds a player.
  const Shared<ITimelineDirector> player = cachedPlayer;
  switch (disableBehaviour) {
    case DisableTimelineBehaviour::LeaveAsIs:
      return;
    case DisableTimelineBehaviour::Pause:
      if (player) player->Pause();
      return;
    case DisableTimelineBehaviour::Stop:
      if (player) player->Stop();
      return;
  }
  throw OutOfRangeError();
}

REGISTER(TimelineDirector, &TimelineDirector::PlayFromStart, &TimelineDirector::Stop)

}  // namespace Corvane::World
