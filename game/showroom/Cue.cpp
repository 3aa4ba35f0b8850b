/*
 * Forwards play requests to the director's player on the same object and raises OnPlayed after
 * each of them.
 */
#include "game/showroom/Cue.h"

#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::Showroom {

Shared<World::ITimelineDirector> Cue::GetPlayer() const {
  return RequireComponent<World::TimelineDirector>()->GetPlayer();
}

void Cue::Created() {
  // Subscribes only if OnPaused has handlers at creation; one added later to an empty event hears
  // nothing.
  if (OnPaused.HasHandlers()) _paused = GetPlayer()->Paused.Add(this, [this](auto&) { OnPaused.Raise(); });
}

void Cue::Play() {
  GetPlayer()->Play();
  OnPlayed.Raise();
}

void Cue::PlayFromStart() {
  GetPlayer()->PlayFromStart();
  OnPlayed.Raise();
}

void Cue::PlayBookmark(std::string_view name) {
  GetPlayer()->PlayBookmark(name);
  OnPlayed.Raise();
}

REGISTER(Cue, &Cue::Play, &Cue::PlayFromStart, &Cue::PlayBookmark)

}  // namespace Corvane::Showroom
