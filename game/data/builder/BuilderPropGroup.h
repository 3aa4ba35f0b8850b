#pragma once

#include "game/data/builder/BuilderCategory.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/props/PropLabels.h"

namespace Corvane::World {

class PropCatalogEntry;

/// The props that the builder shows together: those with exactly these sorting labels.
class BuilderPropGroup : public ExtendedCatalogEntry {
 public:
  /// Order and repetitions don't count.
  bool PropMatchesRequiredLabels(Ref<PropCatalogEntry> prop) const;

  Ref<BuilderSubcategory> GetSubcategory() const { return _subcategory; }

 private:
  Ref<BuilderSubcategory> _subcategory;
  List<PropLabel> _requiredLabels;

  FIELDS(ExtendedCatalogEntry, _subcategory, _requiredLabels)
};

/// Groups, in their order.
class BuilderPropGroupCatalog : public Catalog<BuilderPropGroup> {
 public:
  /// Whether any of them holds it, also while it is locked.
  bool Offers(Ref<PropCatalogEntry> prop) const;

 private:
  FIELDS(Catalog<BuilderPropGroup>)
};

/// A section that offers groups of props.
class BuilderPropGroupSubcategory : public BuilderSubcategory {
 public:
  Ref<BuilderPropGroupCatalog> GetGroups() const { return _groups; }

 private:
  Ref<BuilderPropGroupCatalog> _groups;

  FIELDS(BuilderSubcategory, _groups)
};

}  // namespace Corvane::World
