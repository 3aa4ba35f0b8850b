#pragma once

#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// A feature behind a rewarded video that has no entry of another kind.
class GenericAdGatedFeatureCatalogEntry : public CatalogEntry {
  FIELDS(CatalogEntry)
};

/// What rewarded videos unlock: entries of any kind.
class AdGatedFeatureCatalog : public Catalog<CatalogEntry> {
  FIELDS(Catalog<CatalogEntry>)
};

}  // namespace Corvane::World
