#pragma once

#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class IStorePlugin;
}

namespace Corvane::World {

class InventoryManager;
class PersistentDataManager;
class SavedWorldCleaner;
class WorldIapPack;
struct ClearedPlace;

/// Takes back at once what the player no longer owns, and mends the saved world later, when no location is open. People
/// who had to leave come back as soon as a pack gives slots again.
class RefundManager : public SharedObject {
 public:
  /// The saved world needs mending: the game goes to the world map, which calls TryHandleRefunds.
  Event<> OnRefund;

  RefundManager(Ref<IStorePlugin> storePlugin, Shared<PersistentDataManager> persistentDataManager,
                Shared<InventoryManager> inventoryManager);

  void OnIapRefundReceived(const Text& iapId);
  void HandleSubscriptionDeactivation();
  /// Saves at once: should the game end before the world is mended, its next start goes on from there.
  void SetShouldHandleRefund();
  /// Mends and saves, if that is due. After an error it stays due.
  void TryHandleRefunds();
  /// Locks what a rental had opened, once its time is up, and brings out all that was left there. No location may be
  /// open.
  void EndExpiredRentals();
  /// For a place that has been saved and is closing for good. Its record stays as it is.
  ClearedPlace ClearPlace(const Text& placeId);

 private:
  void RefundIapPack(Ref<WorldIapPack> pack);
  void UpdateInventory(Ref<WorldIapPack> pack);
  void LetPeopleComeBack();
  /// Given what was available before, it spares all else: a place that is open only in part, or furniture that a video
  /// has given.
  SavedWorldCleaner NewCleaner(const List<Text>& availableBefore = nullptr);
  bool IsAvailableOrRentedPlace(const Text& itemId) const;

  Shared<PersistentDataManager> _persistentDataManager;
  Shared<InventoryManager> _inventoryManager;
  /// What was available before the refunds that the world hasn't been mended for. Absent when a subscription has ended
  /// too, and when the game was closed in between.
  List<Text> _availableBefore = nullptr;
  Connection _refundReceived;
  Connection _inventoryChanged;
};

}  // namespace Corvane::World
