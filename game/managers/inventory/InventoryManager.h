#pragma once

#include <unordered_map>
#include <unordered_set>

#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/data/saved/IdSet.h"
#include "game/data/unlocks/IReadOnlyInventory.h"

namespace Corvane::Enterprise {
class IAppSession;
}

namespace Corvane::World {

class CharacterOption;
class GamePurchaseManager;
class GiftDefinition;
class IapOfferLocalData;
class WorldIapPack;
struct DiskSavedUserData;
struct RentedSceneData;

ENUM(NotificationClearMode, All, Builder, CharacterCustomization);

/// Knows which items the player may use, which are rented, and which wear a badge. Whether a map or a pack is shown at
/// all is decided by progression and gradual release. Only OnItemsAwarded saves; all else waits for the next save.
class InventoryManager : public SharedObject, public IReadOnlyInventory {
 public:
  /// Raised when available items, rentals or the character slots of rewarded videos have changed.
  Event<> OnInventoryChanged;

  InventoryManager(const Shared<GamePurchaseManager>& gamePurchaseManager, const Shared<IAppSession>& appSession);

  /// An item can be used when it is available or rented.
  InventoryItemStatus GetItemStatus(Ref<CatalogEntry> catalogEntry) const override;
  InventoryItemStatus GetItemStatus(const Text& id) const;
  /// Every option of every group, locked or not, in the order of the catalog.
  OrderedMap<std::string, List<Ref<CatalogEntry>>> GetCharacterCustomizationGroupIdToOptions() const override {
    return _characterCustomizationGroupIdToOptions;
  }
  /// A copy, in no order.
  List<Text> GetAllAvailableItems() const;
  /// Builds the inventory anew from the catalogs and the saved data.
  void RecalculateItems();

  /// The owned packs: those inside a bundle in place of the bundle. With a subscription all, and only then as true.
  static IdSet GetAllCompletedNonConsumableIapSuffixes();
  /// Without what the subscription lends. A bundle counts as the packs that it contains.
  static IdSet GetBoughtSuffixes();
  static bool ItemExistsInOtherOwnedPacks(const Text& rewardId);
  /// Whether the item is the player's only as long as the subscription lasts.
  bool IsOnlyLent(const Text& itemId) const;
  /// Of those that are for sale; false while the store offers nothing.
  bool DoesUserOwnAllIaps() const;
  /// The first that isn't owned, or none.
  Ref<WorldIapPack> WhatIapContainsThisCharacterOption(Ref<CharacterOption> characterOption) const;

  void OnGiftClaimed(Ref<GiftDefinition> giftDefinition);
  /// The items of a gift code.
  void OnItemsAwarded(const List<Text>& rewards);
  /// After the refunded pack has left the saved suffixes. What another pack, a gift or a code has given stays.
  void OnItemRefunded(const Text& rewardId);

  void AddNotificationBadgesForAllItems(const List<Text>& itemsToSkip);
  void ClearNotificationBadge(Ref<CatalogEntry> catalogEntry);
  void ClearNewBadge(Ref<CatalogEntry> catalogEntry);
  void ClearGiftBadge();
  void ClearAllNotificationBadges(NotificationClearMode notificationClearMode);
  /// A colour, a pattern, or a prop that is no map.
  static bool IsBuilderEntry(Ref<CatalogEntry> entry);

  /// Does nothing once the remote configuration's largest number is reached.
  void AddCharacterSlotFromRewardedVideo();
  /// A map as a scene, anything else for the session.
  void RentItem(Ref<CatalogEntry> itemCatalogEntry);
  /// One more section, and ten minutes from now.
  void RentScene(const Text& sceneId);
  /// Until the next session or the next start.
  void RentItemForSession(const Text& itemId);
  bool IsItemRented(const Text& itemId) const;
  // Both tell whether they removed any, and raise nothing.
  bool CleanupExpiredScenes();
  bool CleanupExpiredSessionItems();

 private:
  using ItemIds = std::unordered_set<Text>;

  static constexpr TimeSpan DefaultRentTime = TimeSpan::FromMinutes(10);

  static bool HasExpired(const Shared<RentedSceneData>& rental);

  void Init();
  void Register(Ref<CatalogEntry> entry);
  void RegisterCharacterOptions();
  void RemoveWhatIsNotBought();
  void GamePurchaseManagerOnOnItemsUnlocked(Ref<IapOfferLocalData> iapOfferLocalData);

  static ItemIds GetRewardsOfPacks(const IdSet& suffixes);
  ItemIds GetRewardsOfGifts(bool claimed) const;
  /// What claimed gifts and gift codes have given, which nothing takes away.
  ItemIds GetGivenItems() const;

  Shared<DiskSavedUserData> _saved;
  ItemIds _availableItems;
  std::unordered_map<Text, Ref<CatalogEntry>> _itemIdToCatalogEntry;
  OrderedMap<std::string, List<Ref<CatalogEntry>>> _characterCustomizationGroupIdToOptions;
  Connection _itemsUnlocked;
};

}  // namespace Corvane::World
