/*
 * Keeps the gifts in one list, the claimed ones in front, so that the number of claimed gifts is
 * also the index of the next one. The constructor sets up that order and each claim keeps it,
 * because the gift taken is the one right at the border. The wait is measured from the saved time
 * of the last claim, which is corrected at the start and on resume.
 */
#include "game/managers/gifts/DailyGiftsManager.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/analytics/events/GiftEvents.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"

namespace Corvane::World {

DailyGiftsManager::DailyGiftsManager(const Shared<PersistentDataManager>& persistentDataManager,
                                     Shared<InventoryManager> inventoryManager, Ref<DailyGiftsConfig> dailyGiftsConfig)
    : _persistentDataManager(persistentDataManager),
      _dailyGiftsUserData(persistentDataManager->GetDiskSavedUserData()->DailyGiftsData),
      _inventoryManager(std::move(inventoryManager)),
      _validGifts(dailyGiftsConfig->GetGifts().Clone()) {
  // Works on a clone, so the config keeps its own order. With gifts A, B, C and only B claimed the
  // list becomes B, A, C: the count is 1 and the next gift is A.
  std::ranges::stable_partition(_validGifts.Items(), [this](const auto& gift) { return IsClaimed(gift); });
  MendLastClaimTime();
  LifecycleEventHandler::RegisterOnResume(this, &DailyGiftsManager::MendLastClaimTime);
}

void DailyGiftsManager::MendLastClaimTime() {
  const DateTime now = Clock::GetUtcNow().ToLocalTime();
  // Local time can jump back, through a corrected clock or a flight west. A claim stamped three
  // days ahead would mean four days of waiting; moved to now, it means one.
  if (_dailyGiftsUserData->LastDailyGiftClaimTime <= now) return;
  _dailyGiftsUserData->LastDailyGiftClaimTime = now;
  _persistentDataManager->Save();  // or else every start would begin the wait anew
}

bool DailyGiftsManager::IsClaimed(Ref<GiftDefinition> gift) const {
  return _dailyGiftsUserData->ClaimedDailyGiftIds.Contains(gift->GetId());
}

int DailyGiftsManager::GetClaimedGiftCount() const {
  return static_cast<int>(
      std::ranges::count_if(_validGifts.Items(), [this](const auto& gift) { return IsClaimed(gift); }));
}

TimeSpan DailyGiftsManager::GetNextGiftClaimRemainingTime() const {
  // Claimed at 10:00 and asked at 16:00 the same day, this gives 18 hours; with a mocked delta of
  // 20 hours it gives minus 2, and the gift is due.
  return _dailyGiftsUserData->LastDailyGiftClaimTime + GiftInterval -
         (Clock::GetUtcNow().ToLocalTime() + _mockedTimeDelta);
}

bool DailyGiftsManager::IsClaimableGiftAvailable() const {
  return GetUnclaimedGiftCount() > 0 && GetNextGiftClaimRemainingTime() <= TimeSpan::Zero();
}

bool DailyGiftsManager::TryGetNextUnclaimedGiftDefinition(Ref<GiftDefinition>& gift, int skip) const {
  // A skip of 0 is the next gift, 1 the one after it, and -1 the last one claimed. Outside the
  // list the gift is set to null.
  const int position = GetClaimedGiftCount() + skip;
  gift = position >= 0 && position < _validGifts.Count() ? _validGifts[position] : nullptr;
  return gift != nullptr;
}

List<Ref<GiftDefinition>> DailyGiftsManager::GetLastClaimedGifts(int maxCount) const {
  const int end = GetClaimedGiftCount();
  List<Ref<GiftDefinition>> gifts;
  // Oldest first. With 5 claimed and at most 3 wanted it takes indices 2 to 4; with 2 claimed it
  // starts at 0 and gives both.
  for (int i = std::max(0, end - maxCount); i < end; ++i) gifts.Add(_validGifts[i]);
  return gifts;
}

void DailyGiftsManager::ClaimNextGift() {
  Ref<GiftDefinition> gift;
  if (!TryGetNextUnclaimedGiftDefinition(gift)) throw NullReferenceError("Next gift is not defined!");
  if (GetNextGiftClaimRemainingTime() > TimeSpan::Zero()) throw Error("Time for next gift hasn't came!");

  // Must come before the event below, whose count includes this gift.
  _dailyGiftsUserData->ClaimedDailyGiftIds.Add(gift->GetId());
  _dailyGiftsUserData->LastDailyGiftClaimTime = Clock::GetUtcNow().ToLocalTime();
  // A mocked delta that was left in place would shorten the next wait too.
  _mockedTimeDelta = TimeSpan::Zero();
  _inventoryManager->OnGiftClaimed(gift);
  DailyGiftClaim::Create(GetTimeSinceFirstStartAppMs(), gift->GetId(), GetClaimedGiftCount()).Post();
}

void DailyGiftsManager::DebugSetNextUnclaimedGiftDefinition(Ref<GiftDefinition> debugGift) {
  Ref<GiftDefinition> next;
  if (!TryGetNextUnclaimedGiftDefinition(next)) return;
  // The two gifts trade places, so none is lost or doubled. Only the list in memory changes.
  _validGifts.Set(_validGifts.IndexOf(debugGift), next);
  _validGifts.Set(GetClaimedGiftCount(), debugGift);
}

}  // namespace Corvane::World
