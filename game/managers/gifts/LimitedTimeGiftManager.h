#pragma once

#include "game/data/unlocks/GiftDefinition.h"

namespace Corvane::World {

class InventoryManager;
class PersistentDataManager;
struct LimitedTimeGiftData;

/// Hands out the gifts that the remote configuration offers, each once.
class LimitedTimeGiftManager : public SharedObject {
 public:
  using LimitedTimeGiftDefinition = LimitedTimeGiftConfig::LimitedTimeGiftDefinition;

  LimitedTimeGiftManager(const Shared<PersistentDataManager>& persistentDataManager,
                         Shared<InventoryManager> inventoryManager);

  static ReadOnlyList<Shared<LimitedTimeGiftDefinition>> GetGiftDefinitions();

  bool IsLimitedTimeGiftAvailable(const Text& giftId) const;
  bool CanClaimAnyLimitedTimeGift() const { return FindFirstAvailableGift() != nullptr; }
  /// None when none is available.
  Shared<LimitedTimeGiftDefinition> ClaimFirstAvailableGift();
  /// Whether it is offered or not: a typed code claims it too.
  void ClaimGift(const Shared<LimitedTimeGiftDefinition>& limitedTimeGiftDefinition);

 private:
  Shared<LimitedTimeGiftDefinition> FindFirstAvailableGift() const;

  Shared<LimitedTimeGiftData> _limitedTimeGiftData;
  Shared<InventoryManager> _inventoryManager;
};

}  // namespace Corvane::World
