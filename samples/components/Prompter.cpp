/*
 * Passes requests to play on to the timeline director beside it, and raises events of its own that
 * content can answer.
 */
#include "samples/components/Prompter.h"

#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::Showroom {

Shared<World::ITimelineDirector> Prompter::GetPlayer() const {
  return RequireComponent<World::TimelineDirector>()->GetPlayer();
}

void Prompter::Created() {
  // Handlers must be there by now: with none, the director's pauses aren't passed on.
  if (OnPaused.HasHandlers()) _paused = GetPlayer()->Paused.Add(this, [this](auto&) { OnPaused.Raise(); });
}

void Prompter::Play() {
  GetPlayer()->Play();
  OnPlayed.Raise();
}

void Prompter::PlayBookmark(std::string_view name) {
  GetPlayer()->PlayBookmark(name);
  OnPlayed.Raise();
}

REGISTER(Prompter, &Prompter::Play, &Prompter::PlayBookmark)

}  // namespace Corvane::Showroom
