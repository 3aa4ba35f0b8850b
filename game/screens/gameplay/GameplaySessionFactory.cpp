#include "game/screens/gameplay/GameplaySessionFactory.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/startup/ManagerSystem.h"

namespace Corvane::World {

Shared<GameplaySession> GameplaySessionFactory::New(Shared<AssetLoader> assetLoader,
                                                    Ref<PlayerTouchManager> touchManager) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<DiskSavedUserData> saved = Current::UserData();
  return MakeShared<GameplaySession>(GetTimeSinceFirstStartAppMs(), saved->IsMusicEnabled, assetLoader, touchManager,
                                     saved->PetsThatNeedRespawning, managers->GetInventoryManager());
}

}  // namespace Corvane::World
