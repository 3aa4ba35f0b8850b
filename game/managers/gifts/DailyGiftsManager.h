#pragma once

#include "engine/core/DateTime.h"
#include "game/data/unlocks/GiftDefinition.h"

namespace Corvane::World {

class InventoryManager;
class PersistentDataManager;
struct DailyGiftsData;

/// Hands out the authored gifts in their order, each 24 hours after the last claim by the local clock.
class DailyGiftsManager : public SharedObject {
 public:
  DailyGiftsManager(const Shared<PersistentDataManager>& persistentDataManager,
                    Shared<InventoryManager> inventoryManager, Ref<DailyGiftsConfig> dailyGiftsConfig);

  /// The claimed ones first.
  ReadOnlyList<Ref<GiftDefinition>> GetValidGifts() const { return _validGifts; }
  /// Without those that have left the list since.
  int GetClaimedGiftCount() const;
  int GetUnclaimedGiftCount() const { return _validGifts.Count() - GetClaimedGiftCount(); }
  /// Zero or less when the next gift is due.
  TimeSpan GetNextGiftClaimRemainingTime() const;
  bool IsClaimableGiftAvailable() const;

  bool TryGetNextUnclaimedGiftDefinition(Ref<GiftDefinition>& gift, int skip = 0) const;
  List<Ref<GiftDefinition>> GetLastClaimedGifts(int maxCount) const;
  /// Throws unless a gift is available. The claim is written with the next save.
  void ClaimNextGift();

  void DebugIncrementMockedTimeDelta(TimeSpan delta) { _mockedTimeDelta = _mockedTimeDelta + delta; }
  void DebugSetNextUnclaimedGiftDefinition(Ref<GiftDefinition> debugGift);

 private:
  static constexpr TimeSpan GiftInterval = TimeSpan::FromDays(1);

  bool IsClaimed(Ref<GiftDefinition> gift) const;
  /// A gift that was taken while the clock was ahead counts as taken now.
  void MendLastClaimTime();

  Shared<PersistentDataManager> _persistentDataManager;
  Shared<DailyGiftsData> _dailyGiftsUserData;
  Shared<InventoryManager> _inventoryManager;
  TimeSpan _mockedTimeDelta;
  List<Ref<GiftDefinition>> _validGifts;
};

}  // namespace Corvane::World
