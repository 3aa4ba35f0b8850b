#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Something authored that saved games, the remote configuration and the inventory know by its id.
class CatalogEntry : public Asset {
 public:
  const Text& GetId() const { return _id; }

 protected:
  CatalogEntry() = default;

 private:
  Text _id;

  FIELDS(Asset, _id)
};

/// Base of the entries that menus are built of: categories, groups, colours.
class ExtendedCatalogEntry : public CatalogEntry {
 protected:
  ExtendedCatalogEntry() = default;

  FIELDS(CatalogEntry)
};

}  // namespace Corvane::World
