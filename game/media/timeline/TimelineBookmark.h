#pragma once

#include "engine/timeline/TimelineAsset.h"
#include "game/util/Namespaces.h"

namespace Engine {
class PlayableDirector;
}

namespace Corvane::World {

ENUM(BookmarkOnReachBehaviour, Pause, Continue);

/// A named moment from which a timeline can be played, and at which it pauses or only tells.
class TimelineBookmark : public Marker {
 public:
  TimelineBookmark();

  BookmarkOnReachBehaviour GetOnReach() const { return onReach; }
  /// Tells its notifications from others. Drawn anew each time that it is loaded.
  int GetId() const { return _id; }
  void SetId(int id) { _id = id; }

  bool IsRetroactive() const override { return true; }
  bool CanHalt() const override { return onReach == BookmarkOnReachBehaviour::Pause; }
  bool NeedsOwnName() const override { return true; }

 private:
  BookmarkOnReachBehaviour onReach = BookmarkOnReachBehaviour::Pause;

  int _id;

  FIELDS(Marker, onReach)
};

/// Finds the bookmarks on a timeline's marker tracks.
class BookmarkExtension {
 public:
  static OrderedMap<std::string, Ref<TimelineBookmark>> GetBookmarks(Ref<TimelineAsset> timeline);
  /// None when there is no such bookmark.
  static Ref<TimelineBookmark> GetBookmark(Ref<TimelineAsset> timeline, std::string_view markerName);
  static Ref<TimelineBookmark> GetBookmark(Ref<PlayableDirector> director, std::string_view markerName);
};

/// Which bookmarks count in a play that began at one: neither that one itself, nor those before it.
class BookmarkPlay {
 public:
  void StartFrom(Ref<TimelineBookmark> bookmark);
  void Forget() { *this = {}; }
  /// The marker as a bookmark if it counts, else none. Once one has counted, all do.
  Ref<TimelineBookmark> Reach(Ref<Marker> marker);

 private:
  Ref<TimelineBookmark> playingMarker;
  bool isBookmarkStarting = false;
};

}  // namespace Corvane::World
