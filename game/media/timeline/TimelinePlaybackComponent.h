#pragma once

#include "engine/timeline/PlayableDirector.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class PlayableDirectorExtensions {
 public:
  /// Shows the first frame, and stops.
  static void StopAndReset(Ref<PlayableDirector> director);
};

/// Says what the engine's director beside it leaves on the screen when it stops, and when this is disabled.
class TimelinePlaybackComponent : public Component {
 public:
  MEMBER_ENUM(PlaybackStopBehaviour, None, ForceFirstFrame, ForceLastFrame, Destroy);

 protected:
  void Created() override;
  void Enabled() override;
  void Disabled() override;

 private:
  void Apply(PlaybackStopBehaviour behaviour);

  PlaybackStopBehaviour behaviourOnDisable = PlaybackStopBehaviour::None;
  PlaybackStopBehaviour behaviourOnStop = PlaybackStopBehaviour::None;

  Ref<PlayableDirector> timeline;
  Connection _stopped;

  FIELDS(Component, behaviourOnDisable, behaviourOnStop)
};

}  // namespace Corvane::World
