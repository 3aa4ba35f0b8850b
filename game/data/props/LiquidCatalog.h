#pragma once

#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/colors/ColorPair.h"
#include "game/data/props/FoodType.h"

namespace Corvane::World {

/// Something that containers hold. They save it by its id.
class LiquidCatalogEntry : public CatalogEntry {
 public:
  ColorPair GetColorPair() const { return _colorPair; }
  FoodTaste GetTaste() const { return _taste; }

 private:
  ColorPair _colorPair;
  FoodTaste _taste = FoodTaste::Normal;

  FIELDS(CatalogEntry, _colorPair, _taste)
};

/// What two liquids make.
class LiquidMixingRule : public Record {
 public:
  /// In either order.
  bool Matches(Ref<LiquidCatalogEntry> liquidA, Ref<LiquidCatalogEntry> liquidB) const;
  Ref<LiquidCatalogEntry> GetResult() const { return _result; }

 private:
  Ref<LiquidCatalogEntry> _liquidA;
  Ref<LiquidCatalogEntry> _liquidB;
  Ref<LiquidCatalogEntry> _result;

  FIELDS(Record, _liquidA, _liquidB, _result)
};

/// The liquids, and how they mix.
class LiquidCatalog : public Catalog<LiquidCatalogEntry> {
 public:
  /// By the primary colours alone; of equally near ones the first. None when the catalog is empty.
  Ref<LiquidCatalogEntry> GetClosestLiquidToColor(const ColorPair& colorPair) const;
  /// A liquid mixed with itself stays what it is. Without a rule the answer is false, and the result the failure.
  bool TryGetMixingRule(Ref<LiquidCatalogEntry> liquidA, Ref<LiquidCatalogEntry> liquidB,
                        Ref<LiquidCatalogEntry>& result) const;

 private:
  List<LiquidMixingRule> _liquidMixingRules;
  Ref<LiquidCatalogEntry> _mixingFailureResult;

  FIELDS(Catalog<LiquidCatalogEntry>, _liquidMixingRules, _mixingFailureResult)
};

}  // namespace Corvane::World
