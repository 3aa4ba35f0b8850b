// `own SUFFIX` in a script: the player has that pack, without the store and without being told. `lose SUFFIX`: what
// was owned is refunded, or the club has run out.

#include "engine/run/ScriptCommand.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/scripts/ScriptStart.h"

namespace Corvane::World {
namespace {

const ScriptCommand ownPackCommand("own", [](ScriptWords& words) {
  WaitUntilStarted();
  ManagerSystem::Instance()->GetGamePurchaseManager()->TryToUnlockRewardsForIapSuffix(words.Take("a pack's suffix"),
                                                                                      false);
});

const ScriptCommand losePackCommand("lose", [](ScriptWords& words) {
  WaitUntilStarted();
  const std::string suffix = words.Take("a pack's suffix");
  const Ref<WorldIapPack> pack = IapPacks::FindBySuffix(suffix);
  if (!pack) throw ScriptError("knows no pack " + suffix);
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  if (pack->IsSubscription()) return managers->GetSubscriptionManager()->DeactivateSubscription();
  if (!Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.ContainsKey(IapPacks::GetMainSuffix(pack)))
    throw ScriptError("found it not owned");
  managers->GetRefundManager()->OnIapRefundReceived(pack->Id);
});

}  // namespace
}  // namespace Corvane::World
