#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CatalogEntry;

/// What the player may do with an item, and how it is marked.
struct InventoryItemStatus {
  bool IsAvailable = false;
  bool IsRented = false;  // available through a rental only
  bool ShowNotificationBadge = false;
  bool ShowNewBadge = false;
};

/// The inventory as a location sees it.
class IReadOnlyInventory {
 public:
  virtual ~IReadOnlyInventory() = default;

  virtual OrderedMap<std::string, List<Ref<CatalogEntry>>> GetCharacterCustomizationGroupIdToOptions() const = 0;
  virtual InventoryItemStatus GetItemStatus(Ref<CatalogEntry> entry) const = 0;
};

}  // namespace Corvane::World
