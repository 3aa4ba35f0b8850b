/*
 * Describes the upper levels of the character creator as authored data: a tab refers to a catalog
 * of sections, and a section to a catalog of groups. Each section also refers back to a tab, so
 * one can walk the tree both ways. The classes only hold and return these references.
 */
#pragma once

#include "engine/assets/AssetReference.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

class CharacterCustomizationGroupCatalog;
// Declared ahead because the tab refers to this catalog, which can only be defined after the
// section class below.
class CharacterCustomizationSubcategoryCatalog;
class CharacterCustomizationTabUiTheme;

/// A tab of the character creator.
class CharacterCustomizationCategory : public ExtendedCatalogEntry {
 public:
  AssetReference GetIconReference() const { return _iconReference; }
  Ref<CharacterCustomizationTabUiTheme> GetTabUiTheme() const { return _tabUiTheme; }
  Ref<CharacterCustomizationSubcategoryCatalog> GetSubcategories() const { return _subcategories; }

 private:
  AssetReference _iconReference;
  Ref<CharacterCustomizationTabUiTheme> _tabUiTheme;
  Ref<CharacterCustomizationSubcategoryCatalog> _subcategories;

  FIELDS(ExtendedCatalogEntry, _iconReference, _tabUiTheme, _subcategories)
};

/// A section of a tab.
class CharacterCustomizationSubcategory : public ExtendedCatalogEntry {
 public:
  // The link back to the tab is authored separately from the tab's own list of sections; nothing
  // here compares the two.
  Ref<CharacterCustomizationCategory> GetCategory() const { return _category; }
  AssetReference GetIconReference() const { return _iconReference; }
  Ref<CharacterCustomizationGroupCatalog> GetGroups() const { return _groups; }

 private:
  Ref<CharacterCustomizationCategory> _category;
  AssetReference _iconReference;
  Ref<CharacterCustomizationGroupCatalog> _groups;

  FIELDS(ExtendedCatalogEntry, _category, _iconReference, _groups)
};

/// The tabs, in their order.
class CharacterCustomizationCategoryCatalog : public Catalog<CharacterCustomizationCategory> {
  FIELDS(Catalog<CharacterCustomizationCategory>)
};

/// The sections of one tab, in their order.
class CharacterCustomizationSubcategoryCatalog : public Catalog<CharacterCustomizationSubcategory> {
  FIELDS(Catalog<CharacterCustomizationSubcategory>)
};

}  // namespace Corvane::World
