#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

class TimelineDirector;

/// The timelines that show a child the tray's button for the first time.
class GameplayStateCharacterTrayFTUE : public Component {
 public:
  /// A transition in.
  Ref<TimelineDirector> GetFadeFromWhiteWithCharacterTrayFTUE() const { return _fadeFromWhiteWithCharacterTrayFTUE; }
  /// For a child who is in the location already.
  Ref<TimelineDirector> GetCharacterTrayFtueFromTimer() const { return _characterTrayFtueFromTimer; }

  void PlayCharacterTrayButtonWobbleTimeline();
  void StopCharacterTrayButtonWobbleTimeline();

 private:
  Ref<TimelineDirector> _characterTrayButtonWobbleTimeline;  // loops
  Ref<TimelineDirector> _fadeFromWhiteWithCharacterTrayFTUE;
  Ref<TimelineDirector> _characterTrayFtueFromTimer;

  FIELDS(Component, _characterTrayButtonWobbleTimeline, _fadeFromWhiteWithCharacterTrayFTUE,
         _characterTrayFtueFromTimer)
};

}  // namespace Corvane::World
