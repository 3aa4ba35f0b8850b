/*
 * Collects a timeline's bookmarks by name and filters those that a play reaches. BookmarkPlay
 * remembers the bookmark a play began at until a first one counts.
 */
#include "game/media/timeline/TimelineBookmark.h"

#include <limits>

#include "engine/math/Random.h"
#include "engine/timeline/PlayableDirector.h"

namespace Corvane::World {

TimelineBookmark::TimelineBookmark() : _id(Random::Below(std::numeric_limits<int>::max())) {}

OrderedMap<std::string, Ref<TimelineBookmark>> BookmarkExtension::GetBookmarks(Ref<TimelineAsset> timeline) {
  OrderedMap<std::string, Ref<TimelineBookmark>> bookmarks;
  for (const Ref<TrackAsset>& track : timeline->GetOutputTracks()) {
    // Bookmarks on other kinds of track are not found by name.
    if (!track.As<MarkerTrack>()) continue;
    for (const Ref<Marker>& marker : track->GetMarkers()) {
      if (Ref<TimelineBookmark> bookmark = marker.As<TimelineBookmark>()) bookmarks.Add(bookmark->GetName(), bookmark);
    }
  }
  return bookmarks;
}

Ref<TimelineBookmark> BookmarkExtension::GetBookmark(Ref<TimelineAsset> timeline, std::string_view markerName) {
  return GetBookmarks(timeline).GetOrDefault(std::string(markerName));
}

Ref<TimelineBookmark> BookmarkExtension::GetBookmark(Ref<PlayableDirector> director, std::string_view markerName) {
  return GetBookmark(director->GetTimeline(), markerName);
}

void BookmarkPlay::StartFrom(Ref<TimelineBookmark> bookmark) {
  playingMarker = bookmark;
  isBookmarkStarting = true;
}

Ref<TimelineBookmark> BookmarkPlay::Reach(Ref<Marker> marker) {
  const Ref<TimelineBookmark> bookmark = marker.As<TimelineBookmark>();
  if (!bookmark) return nullptr;
  // The starting bookmark is passed over once; if the play comes to it again, it counts.
  if (bookmark == playingMarker && std::exchange(isBookmarkStarting, false)) return nullptr;
  // After a start at 4, a bookmark at 2 is dropped, while others at 4 or 6 count.
  if (playingMarker && bookmark->GetTime() < playingMarker->GetTime()) return nullptr;

  // From here on earlier bookmarks count too, as in the next round of a loop.
  playingMarker = nullptr;
  return bookmark;
}

REGISTER(TimelineBookmark)

}  // namespace Corvane::World
