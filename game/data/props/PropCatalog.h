#pragma once

#include <optional>
#include <unordered_map>

#include "game/data/catalog/Catalog.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

/// Every prop, character and map. It answers look-ups from an index, and refuses them until that is built.
class PropCatalog : public Catalog<PropCatalogEntry> {
 public:
  /// Builds the index, once. Throws when two entries have one id.
  void Initialize();

  Ref<PropCatalogEntry> FindEntry(const Text& id) const override;

 private:
  using Index = std::unordered_map<Text, Ref<PropCatalogEntry>>;

  void ThrowIfNotInitialized() const;

  std::optional<Index> _entriesById;

  FIELDS(Catalog<PropCatalogEntry>)
};

/// The maps whose buildings are marked as new on the world map.
class NewBuildingsCatalog : public Catalog<PropCatalogEntry> {
  FIELDS(Catalog<PropCatalogEntry>)
};

}  // namespace Corvane::World
