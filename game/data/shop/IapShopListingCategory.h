/*
 * Describes the shop's rows as authored data, and groups the rows that share one place. A row
 * carries the type of listing that fills it, and its look. The getters hand these out unchanged,
 * and only the title is turned into text here. A group finds a row by the id that the row has as a
 * catalog entry. Nothing in either class can be set from outside.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/remote/IapListing.h"

namespace Corvane::World {

/// A row of the shop: which listing fills it, its title and its colours.
class IapShopListingCategory : public CatalogEntry {
 public:
  /// In the language that is selected now.
  std::string GetIapShopListingTypeTitleText() const;

  IapStoreListingType GetIapStoreListingType() const { return _iapStoreListingType; }
  bool IsTopRowCategory() const { return _isTopRowCategory; }
  Color GetTitleTextColor() const { return _titleTextColor; }
  AssetReference GetTitleTextMaterial() const { return _titleTextMaterial; }
  AssetReference GetBackgroundTile() const { return _backgroundTile; }
  Color GetTileColor() const { return _tileColor; }
  Color GetBackgroundColor() const { return _backgroundColor; }
  bool HasCustomRowPrefab() const { return _hasCustomRowPrefab; }
  // The key, not the text: unlike the title, it is left for the caller to localize. The reference
  // lasts only as long as the row.
  const Text& GetCustomTopRowDescriptionLocalizationKey() const { return _customTopRowDescriptionLocalizationKey; }

 protected:
  // Open to derived classes, unlike the other fields of a row.
  bool _isTopRowCategory = false;

 private:
  IapStoreListingType _iapStoreListingType = IapStoreListingType::MainStore;
  Text _iapShopListingTypeLocalizationKey;
  Color _titleTextColor;
  AssetReference _titleTextMaterial;
  AssetReference _backgroundTile;
  Color _tileColor;
  Color _backgroundColor;
  bool _hasCustomRowPrefab = false;
  Text _customTopRowDescriptionLocalizationKey;

  FIELDS(CatalogEntry, _iapStoreListingType, _isTopRowCategory, _iapShopListingTypeLocalizationKey, _titleTextColor,
         _titleTextMaterial, _backgroundTile, _tileColor, _backgroundColor, _hasCustomRowPrefab,
         _customTopRowDescriptionLocalizationKey)
};

/// Rows that take turns in one place of the shop.
class IapShopRotationListingCategoryGroup : public Asset {
 public:
  /// The first of this id, or none.
  bool TryGetIapShopListingCategoryById(const Text& id, Ref<IapShopListingCategory>& category) const;

  const Text& GetId() const { return _id; }
  // In the order of the list, which also decides which row is found when two have the same id.
  ReadOnlyList<Ref<IapShopListingCategory>> GetShopListingCategories() const { return _shopListingCategories; }

 private:
  Text _id;
  List<Ref<IapShopListingCategory>> _shopListingCategories;

  FIELDS(Asset, _id, _shopListingCategories)
};

}  // namespace Corvane::World
