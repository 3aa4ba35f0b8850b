/*
 * Keeps the icon and the background colour of a shop tab, and for a sale's tab the height of its
 * rows as well. The values can be read from outside but not set.
 */
#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// A tab of the shop.
class IapShopCategory : public CatalogEntry {
 public:
  AssetReference GetIconReference() const { return _iconReference; }
  Color GetBackgroundColor() const { return _backgroundColor; }

 protected:
  AssetReference _iconReference;
  Color _backgroundColor;

  FIELDS(CatalogEntry, _iconReference, _backgroundColor)
};

/// The tab of a sale.
class IapShopSpecialSaleCategory : public IapShopCategory {
 public:
  float GetIapScrollerRowHeight() const { return _iapScrollerRowHeight; }

 private:
  float _iapScrollerRowHeight = 0;

  // Names the direct base, which lists the icon and the colour itself.
  FIELDS(IapShopCategory, _iapScrollerRowHeight)
};

}  // namespace Corvane::World
