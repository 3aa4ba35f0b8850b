/*
 * Starts a director at a named bookmark and reports when playback reaches it. Play hands the
 * bookmark to _play and registers this object as a receiver on the director's graph; OnNotify then
 * asks _play whether a marker counts, and ignores it if not. When the director stops, _play
 * forgets the bookmark.
 */
#include "game/media/timeline/TimelineBookmarkComponent.h"

#include "engine/core/Format.h"

namespace Corvane::World {

Ref<PlayableDirector> TimelineBookmarkComponent::GetTimeline() {
  if (!timeline) timeline = GetComponent<PlayableDirector>();
  if (!timeline) throw NullReferenceError("Timeline shouldn't be null at BookmarkComponent");
  return timeline;
}

void TimelineBookmarkComponent::Created() {
  _stopped = GetTimeline()->Stopped.Add(this, [this] { _play.Forget(); });
}

void TimelineBookmarkComponent::Play(std::string_view bookmarkName) {
  const Ref<PlayableDirector> director = GetTimeline();
  if (!director->GetTimeline()) return;  // unloaded: its place is being left
  const Ref<TimelineBookmark> bookmark = BookmarkExtension::GetBookmark(director, bookmarkName);
  if (!bookmark) ThrowArgumentNull(Format("Cannot find bookmark: {0}", bookmarkName));

  // Set before the director plays, so that a marker notified from then on can be matched.
  _play.StartFrom(bookmark);
  director->SetTime(bookmark->GetTime());
  director->SetInitialTime(bookmark->GetTime());
  director->GetGraph()->AddMarkerReceiver(this);  // the director may be another object's
  director->Play();
  OnPlayBookmark.Raise(bookmark);
}

void TimelineBookmarkComponent::OnNotify(Ref<Playable>, Ref<Marker> marker) {
  const Ref<TimelineBookmark> bookmark = _play.Reach(marker);
  if (!bookmark) return;

  if (bookmark->GetOnReach() == BookmarkOnReachBehaviour::Pause) {
    const Ref<PlayableDirector> director = GetTimeline();
    director->Pause();
    // Playback may have run past the marker within the frame, so the time is put back on it and
    // shown.
    director->SetTime(bookmark->GetTime());
    director->Evaluate();
  }
  OnReachBookmark.Raise(bookmark);
}

REGISTER(TimelineBookmarkComponent, &TimelineBookmarkComponent::Play)

}  // namespace Corvane::World
