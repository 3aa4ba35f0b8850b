/*
 * Builds a session from the caller's asset loader and touch manager, adding the time since the
 * first start, the music setting and the inventory manager. These come from global state, so the
 * managers and user data must exist beforehand.
 */
#include "game/screens/gameplay/GameplaySessionFactory.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"

namespace Corvane::World {

Shared<GameplaySession> GameplaySessionFactory::New(Shared<AssetLoader> assetLoader,
                                                    Ref<PlayerTouchManager> touchManager) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  return MakeShared<GameplaySession>(GetTimeSinceFirstStartAppMs(), Current::UserData()->IsMusicEnabled, assetLoader,
                                     touchManager, managers->GetInventoryManager());
}

}  // namespace Corvane::World
