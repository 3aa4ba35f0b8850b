#include "game/screens/gameplay/GameplaySessionFactory.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/platform/timing/AppTiming.h"
#include "game/shell/startup/ManagerSystem.h"

namespace Corvane::World {

Shared<GameplaySession> GameplaySessionFactory::New(Shared<AssetLoader> assetLoader,
                                                    Ref<PlayerTouchManager> touchManager) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<DiskSavedUserData> saved = Current::UserData();
  const TimeSpan running = managers->GetAppTiming()->GetFirstStartRunningDuration();
  return MakeShared<GameplaySession>(static_cast<int64_t>(running.GetTotalMilliseconds()), saved->IsMusicEnabled,
                                     assetLoader, touchManager, saved->PetsThatNeedRespawning,
                                     managers->GetInventoryManager());
}

}  // namespace Corvane::World
