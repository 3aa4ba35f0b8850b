#include "game/screens/worldmap/Introduction.h"

#include "engine/run/CommandLine.h"
#include "engine/run/RunOptions.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/progression/FtueManager.h"

namespace Corvane::World {
namespace {

bool scriptWantsIntroduction = false;

const CommandLineOption newcomerOption("--newcomer", "", "a script gets the map's tour, welcome gift and greeting too",
                                       [](const std::string&) { scriptWantsIntroduction = true; });

}  // namespace

void Introduction::Skip() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<DiskSavedUserData> saved = Current::UserData();
  saved->FtueData->_worldMapTutorialComplete = true;
  managers->GetFtueManager()->SetWasWelcomeCharacterShown(true);
  for (const auto gift : LimitedTimeGiftManager::GetGiftDefinitions()) {
    if (managers->GetLimitedTimeGiftManager()->IsLimitedTimeGiftAvailable(gift->GetGiftId()))
      saved->LimitedTimeGiftData->ClaimedLimitedTimeGifts.Set(*gift->GetGiftId(), true);
  }
}

void Introduction::SkipForScript() {
  if (!RunOptions::Get().ScriptFile.empty() && !scriptWantsIntroduction) Skip();
}

}  // namespace Corvane::World
