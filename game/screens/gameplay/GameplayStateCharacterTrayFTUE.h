#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class GameplayState;
class TimelineDirector;

/// Shows a child the tray's button for the first time: with a transition in, or when its time comes during a visit.
class GameplayStateCharacterTrayFTUE : public Component {
 public:
  /// Whether the next transition in shows the hint.
  bool IsDue() const;
  /// Chooses that transition.
  void StartTutorialTransition();
  void TryStartAfterTransitionTutorial();
  void CountDownToCharacterTrayTutorial();
  void StopCharacterTrayButtonWobbleTimeline();

 private:
  void PlayCharacterTrayButtonWobbleTimeline();
  void TryStartCharacterTrayTutorialFromTimer();

  Ref<GameplayState> _gameplayState;
  Ref<TimelineDirector> _characterTrayButtonWobbleTimeline;  // loops
  Ref<TimelineDirector> _fadeFromWhiteWithCharacterTrayFTUE;
  Ref<TimelineDirector> _characterTrayFtueFromTimer;

  Connection _introductionCompleted;

  FIELDS(Component, _gameplayState, _characterTrayButtonWobbleTimeline, _fadeFromWhiteWithCharacterTrayFTUE,
         _characterTrayFtueFromTimer)
};

}  // namespace Corvane::World
