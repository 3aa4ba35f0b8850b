// `tutorial NAME` in a script: the player has been through that tutorial, "tray", "creator" or "builder".

#include "engine/run/ScriptCommand.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/FtueManager.h"
#include "game/scripts/ScriptStart.h"

namespace Corvane::World {
namespace {

const ScriptCommand tutorialCommand("tutorial", [](ScriptWords& words) {
  const std::string name = words.Take("a tutorial");
  WaitUntilStarted();
  const Shared<FtueManager> ftue = ManagerSystem::Instance()->GetFtueManager();
  if (name == FtueManager::TrayAnalyticsAction) return ftue->FinishCharacterTrayTutorial();
  if (name == FtueManager::CreatorAnalyticsAction) return ftue->FinishCharacterCreatorTutorial();
  if (name == FtueManager::BuilderAnalyticsAction) return ftue->FinishBuilderTutorial();
  throw ScriptError("knows no tutorial " + name);
});

}  // namespace
}  // namespace Corvane::World
