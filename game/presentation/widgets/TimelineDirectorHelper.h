#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class ITimelineDirector;
class TimelineDirector;

/// Plays one timeline for screens, widgets, props and content. Without a director every operation does nothing.
class TimelineDirectorHelper : public Component {
 public:
  using PlayerHandler = std::function<void(const Shared<ITimelineDirector>&)>;

  Ref<TimelineDirector> GetTimelineDirector() const { return _timelineDirector; }

  /// From the present time.
  void Play();
  void Pause();
  void Stop();
  void PlayFromStart() { PlayFromStart(false); }
  void PlayFromStart(bool rebuildPlayer);
  void PlayFromStartIfStopped();
  void PlayFromStartIfCompleted();
  /// Shows the end, and completes from there like any play.
  void PlayLastFrame() { PlayLastFrame(false); }
  void PlayLastFrame(bool rebuildPlayer);

  /// Stopped, or held exactly at the end.
  bool GetHasCompleted() const;

  /// Of the present player only: one that is built later has none of its handlers.
  Connection RegisterPlayerCompletedHandler(PlayerHandler handler);
  Connection RegisterPlayerCreatedHandler(PlayerHandler handler);

 private:
  Shared<ITimelineDirector> GetPlayer(bool rebuild = false) const;

  Ref<TimelineDirector> _timelineDirector;

  FIELDS(Component, _timelineDirector)
};

}  // namespace Corvane::World
