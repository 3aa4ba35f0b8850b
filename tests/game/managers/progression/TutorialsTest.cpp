/*
 * Opens and closes the gates of tutorials and tooltips through their managers, then lets time, a
 * pause or a restart go by and asks again whether the gate has held.
 */
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/TooltipManager.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace Testing::TutorialsTest {

TEST("the tray's tutorial is allowed after 40 seconds of play or the builder's, and a finished one is told once") {
  TestGame game;
  SUBCASE("play") {
    int frames = 0;
    for (bool isAllowed = false; !isAllowed; ++frames) {
      CHECK(game->GetFtueManager()->ShouldUpdateCanShowCharacterTrayTutorialValue());
      game->GetFtueManager()->UpdateCanShowCharacterTrayTutorialValue(isAllowed);
    }
    // 40 seconds at 60 calls a second make 2400, with one call of tolerance either way. The loop
    // ends only when the manager sets isAllowed.
    CHECK(std::abs(frames - 40 * 60) <= 1);
  }
  SUBCASE("the builder") {
    PostedEvents posted;
    game->GetFtueManager()->FinishBuilderTutorial();
    CHECK(posted.Take().find(R"("p1":"builder")") != std::string::npos);
    game->GetFtueManager()->FinishBuilderTutorial();
    CHECK(posted.Take() == "");
  }

  // Both subcases run on into this part, so the permission has to survive a restart whichever way
  // it was earned.
  game.Restart();
  CHECK(game->GetFtueManager()->ShouldShowCharacterTrayTutorial());
  game->GetFtueManager()->FinishCharacterTrayTutorial();
  CHECK(!game->GetFtueManager()->ShouldShowCharacterTrayTutorial());
}

TEST("a dismissed tooltip stays away for the session") {
  using enum TooltipManager::Type;
  TestGame game;
  const auto tooltips = game->GetTooltipManager();
  tooltips->DisableTooltipTypeForCurrentSession(DailyGift);
  // None can't be switched off: the call is made, and CanShowTooltip still says yes to it.
  tooltips->DisableTooltipTypeForCurrentSession(None);
  game.Pause(60);
  CHECK((!tooltips->CanShowTooltip(DailyGift) && tooltips->CanShowTooltip(None)));
  Step();
  // A pause of 60 seconds keeps the session and one of 600 begins a new one, which lifts the
  // dismissal.
  game.Pause(600);
  CHECK(tooltips->CanShowTooltip(DailyGift));
}

}  // namespace Testing::TutorialsTest
