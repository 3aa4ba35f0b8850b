/*
 * Prepares a map for its builder tutorial and later draws the eye to the builder button.
 * StartTutorialTransition replaces the next transitions in and out and switches props off, so it
 * has to come before the way in begins. TryStartAfterTransitionTutorial is for afterwards: it asks
 * the gameplay state whether the tutorial is wanted and starts the wobble, which goes on until it
 * is stopped.
 */
#include "game/screens/gameplay/GameplayStateBuilderFTUE.h"

#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {

void GameplayStateBuilderFTUE::StartTutorialTransition() {
  const Ref<StateTransitionComponent> transitions = _gameplayState->GetStateTransitionComponent();
  transitions->SetNextTransitionInOverride(_fadeFromWhiteWithBuilderFTUE);
  transitions->SetNextTransitionOutOverride(_ftueToBuilder);
  DisableChildren(_gameplayState->GetGameplaySession()->GetMap()->GetProp());
  FtueManager::PostFtueShowAnalyticsEvent(FtueManager::BuilderAnalyticsAction);
}

void GameplayStateBuilderFTUE::TryStartAfterTransitionTutorial() {
  if (_gameplayState->GetShowBuilderFTUE()) PlayBuilderButtonWobbleTimeline();
}

void GameplayStateBuilderFTUE::DisableChildren(Ref<PropComponent> prop) {
  for (Ref<PropComponent> child : prop->GetChildren()) {
    // Goes below props that stay on, too; the root passed in is left as it is.
    DisableChildren(child);
    const Ref<MovableComponent> movable = child->GetMovableComponent();
    // A prop stays on only if it has a movable component whose user type equals the default one; a
    // prop without such a component goes off as well.
    if (!movable || movable->GetMovableBy() != UserType()) child->GetOwner()->SetActive(false);
  }
}

void GameplayStateBuilderFTUE::PlayBuilderButtonWobbleTimeline() {
  _builderButtonWobbleTimeline->GetPlayer()->PlayFromStart();
}

void GameplayStateBuilderFTUE::StopBuilderButtonWobbleTimeline() { _builderButtonWobbleTimeline->GetPlayer()->Stop(); }

REGISTER(GameplayStateBuilderFTUE)

}  // namespace Corvane::World
