#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class GameplayState;
class PropComponent;
class TimelineDirector;

/// The first visit to a place that can be furnished: it is empty, and the builder's button asks to be tapped.
class GameplayStateBuilderFTUE : public Component {
 public:
  /// Hides the furniture, and chooses the ways in and to the builder.
  void StartTutorialTransition();
  void TryStartAfterTransitionTutorial();
  void StopBuilderButtonWobbleTimeline();

 private:
  void PlayBuilderButtonWobbleTimeline();
  /// All but what nobody can move.
  static void DisableChildren(Ref<PropComponent> prop);

  Ref<GameplayState> _gameplayState;
  Ref<TimelineDirector> _builderButtonWobbleTimeline;  // loops
  Ref<TimelineDirector> _fadeFromWhiteWithBuilderFTUE;
  Ref<TimelineDirector> _ftueToBuilder;

  FIELDS(Component, _gameplayState, _builderButtonWobbleTimeline, _fadeFromWhiteWithBuilderFTUE, _ftueToBuilder)
};

}  // namespace Corvane::World
