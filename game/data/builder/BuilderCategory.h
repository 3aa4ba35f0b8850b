/*
 * Describes the layout of the builder's menu as data: a catalog of tabs, where a tab has an icon,
 * a theme and a catalog of sections. The links run both ways, since a section also refers back to
 * its tab. Nothing here checks that the two sides agree, so a section that moves to another tab
 * has to change in both places. There are no setters: users of these objects read them only.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

// Declared ahead because the types form a circle: the tab refers to this catalog, the catalog
// holds sections, and a section refers to the tab.
class BuilderSubcategoryCatalog;

/// The colours of one tab of the builder.
class BuilderTabUiTheme : public Asset {
 public:
  Color GetMainPanelBackgroundFillColor() const { return _mainPanelBackgroundFillColor; }
  Color GetSubcategoryPanelBackgroundFillColor() const { return _subcategoryPanelBackgroundFillColor; }
  Color GetActiveSubcategoryButtonBackgroundFillColor() const { return _activeSubcategoryButtonBackgroundFillColor; }
  Color GetSubcategoryPanelScrollShadowColor() const { return _subcategoryPanelScrollShadowColor; }
  Color GetOptionBackgroundColor() const { return _optionBackgroundColor; }
  Color GetGradientColor() const { return _gradientColor; }

 private:
  Color _mainPanelBackgroundFillColor;
  Color _subcategoryPanelBackgroundFillColor;
  Color _activeSubcategoryButtonBackgroundFillColor;
  Color _subcategoryPanelScrollShadowColor;
  Color _optionBackgroundColor;
  Color _gradientColor;

  FIELDS(Asset, _mainPanelBackgroundFillColor, _subcategoryPanelBackgroundFillColor,
         _activeSubcategoryButtonBackgroundFillColor, _subcategoryPanelScrollShadowColor, _optionBackgroundColor,
         _gradientColor)
};

/// A tab of the builder.
class BuilderCategory : public ExtendedCatalogEntry {
 public:
  AssetReference GetIconReference() const { return _iconReference; }
  Ref<BuilderTabUiTheme> GetTabUiTheme() const { return _tabUiTheme; }
  Ref<BuilderSubcategoryCatalog> GetSubcategories() const { return _subcategories; }

 private:
  AssetReference _iconReference;
  // A reference to an asset of its own, so several tabs can share one theme.
  Ref<BuilderTabUiTheme> _tabUiTheme;
  Ref<BuilderSubcategoryCatalog> _subcategories;

  FIELDS(ExtendedCatalogEntry, _iconReference, _tabUiTheme, _subcategories)
};

/// A section of a tab. Its kinds offer colours, patterns or props.
class BuilderSubcategory : public ExtendedCatalogEntry {
 public:
  Ref<BuilderCategory> GetCategory() const { return _category; }
  AssetReference GetIconReference() const { return _iconReference; }
  int GetColumnCount() const { return _columnCount; }

 protected:
  // Protected, so that only the derived kinds, which add what the section offers, can be created.
  BuilderSubcategory() = default;

 private:
  Ref<BuilderCategory> _category;
  AssetReference _iconReference;
  // Stays 0 until it is set, so check it before dividing by it.
  int _columnCount = 0;

  FIELDS(ExtendedCatalogEntry, _category, _iconReference, _columnCount)
};

/// The tabs, in their order.
class BuilderCategoryCatalog : public Catalog<BuilderCategory> {
  FIELDS(Catalog<BuilderCategory>)
};

/// Sections, in their order.
class BuilderSubcategoryCatalog : public Catalog<BuilderSubcategory> {
  FIELDS(Catalog<BuilderSubcategory>)
};

}  // namespace Corvane::World
