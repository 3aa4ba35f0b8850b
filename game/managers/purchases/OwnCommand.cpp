// `own SUFFIX` in a script: the player has that pack, without the store and without being told.

#include "engine/run/ScriptCommand.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/shell/startup/ManagerSystem.h"
#include "game/shell/startup/ScriptStart.h"

namespace Corvane::World {
namespace {

const ScriptCommand ownPackCommand("own", [](ScriptWords& words) {
  WaitUntilStarted();
  ManagerSystem::Instance()->GetGamePurchaseManager()->TryToUnlockRewardsForIapSuffix(words.Take("a pack's suffix"),
                                                                                      false);
});

}  // namespace
}  // namespace Corvane::World
