/*
 * Introduces the tray button in one of two ways, both ending in the same wobble. When IsDue holds,
 * StartTutorialTransition picks a special way in, and TryStartAfterTransitionTutorial starts the
 * wobble afterwards. During a visit, CountDownToCharacterTrayTutorial can play a separate
 * introduction instead, as soon as the FtueManager says the time has come. Both ways post the same
 * analytics event.
 */
#include "game/screens/gameplay/GameplayStateCharacterTrayFTUE.h"

#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {

bool GameplayStateCharacterTrayFTUE::IsDue() const {
  const Shared<GameplaySession> session = _gameplayState->GetGameplaySession();
  return !session->IsMapLocked() && !session->GetMap()->IsBuilderAllowed() &&
         ManagerSystem::Instance()->GetFtueManager()->ShouldShowCharacterTrayTutorial() &&
         session->GetMap()->CanShowCharacterTrayFTUE();
}

void GameplayStateCharacterTrayFTUE::StartTutorialTransition() {
  FtueManager::PostFtueShowAnalyticsEvent(FtueManager::TrayAnalyticsAction);
  _gameplayState->SetTransitionInOverride(_fadeFromWhiteWithCharacterTrayFTUE);
}

void GameplayStateCharacterTrayFTUE::TryStartAfterTransitionTutorial() {
  if (ManagerSystem::Instance()->GetFtueManager()->ShouldShowCharacterTrayTutorial())
    PlayCharacterTrayButtonWobbleTimeline();
}

void GameplayStateCharacterTrayFTUE::CountDownToCharacterTrayTutorial() {
  const Shared<FtueManager> ftue = ManagerSystem::Instance()->GetFtueManager();
  const Shared<GameplaySession> session = _gameplayState->GetGameplaySession();
  // Less strict than IsDue: a map that allows the builder but has it still locked passes here,
  // while IsDue turns it down.
  if (session->IsMapLocked() || session->GetMap()->IsBuilderAllowedAndUnlocked()) return;
  if (!ftue->ShouldUpdateCanShowCharacterTrayTutorialValue()) return;

  // Stays false unless the call below sets it, so the introduction plays only in a call that finds
  // the time has come.
  bool isAvailable = false;
  ftue->UpdateCanShowCharacterTrayTutorialValue(isAvailable);
  if (isAvailable) TryStartCharacterTrayTutorialFromTimer();
}

void GameplayStateCharacterTrayFTUE::TryStartCharacterTrayTutorialFromTimer() {
  if (!ManagerSystem::Instance()->GetFtueManager()->ShouldShowCharacterTrayTutorial()) return;

  const Shared<ITimelineDirector> introduction = _characterTrayFtueFromTimer->GetPlayer();
  introduction->PlayFromStart();
  FtueManager::PostFtueShowAnalyticsEvent(FtueManager::TrayAnalyticsAction);
  // The handler drops its own connection, so a later replay of the introduction does not start the
  // wobble twice.
  _introductionCompleted = introduction->Completed.Add(this, [this](const auto&) {
    _introductionCompleted.Disconnect();
    PlayCharacterTrayButtonWobbleTimeline();
  });
}

void GameplayStateCharacterTrayFTUE::PlayCharacterTrayButtonWobbleTimeline() {
  _characterTrayButtonWobbleTimeline->GetPlayer()->PlayFromStart();
}

void GameplayStateCharacterTrayFTUE::StopCharacterTrayButtonWobbleTimeline() {
  _characterTrayButtonWobbleTimeline->GetPlayer()->Stop();
}

REGISTER(GameplayStateCharacterTrayFTUE)

}  // namespace Corvane::World
