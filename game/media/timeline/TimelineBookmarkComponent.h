#pragma once

#include "engine/timeline/PlayableDirector.h"
#include "game/media/timeline/TimelineBookmark.h"

namespace Corvane::World {

/// Plays from bookmarks, and pauses at them, on the engine's own director.
class TimelineBookmarkComponent : public Component, public INotificationReceiver {
 public:
  Event<Ref<TimelineBookmark>> OnPlayBookmark;
  Event<Ref<TimelineBookmark>> OnReachBookmark;

  /// Unless one is set, that of this object.
  Ref<PlayableDirector> GetTimeline();
  void Play(std::string_view bookmarkName);

  void OnNotify(Ref<Playable> origin, Ref<Marker> marker) override;

 protected:
  void Created() override;

 private:
  Ref<PlayableDirector> timeline;

  BookmarkPlay _play;
  Connection _stopped;

  FIELDS(Component, timeline)
};

}  // namespace Corvane::World
