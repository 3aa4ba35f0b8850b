#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "game/data/builder/BuilderCategory.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// Something to paint a wall or a floor with. The surface saves its id and that of its subcategory.
class BuilderPaintingOption : public ExtendedCatalogEntry {
 public:
  Ref<BuilderSubcategory> GetSubcategory() const { return _subcategory; }

 protected:
  BuilderPaintingOption() = default;

 private:
  Ref<BuilderSubcategory> _subcategory;

  FIELDS(ExtendedCatalogEntry, _subcategory)
};

/// A plain colour.
class BuilderColorOption : public BuilderPaintingOption {
 public:
  Color GetColor() const { return _color; }

 private:
  Color _color;

  FIELDS(BuilderPaintingOption, _color)
};

/// A texture that repeats.
class BuilderPatternOption : public BuilderPaintingOption {
 public:
  AssetReference _patternReference;

  AssetReference GetPatternReference() const { return _patternReference; }
  Vector2 GetTiling() const { return _tiling; }
  Vector2 GetOffset() const { return _offset; }

 private:
  Vector2 _tiling{1, 1};
  Vector2 _offset;

  FIELDS(BuilderPaintingOption, _patternReference, _tiling, _offset)
};

/// The colours, in their order.
class BuilderColorOptionCatalog : public Catalog<BuilderColorOption> {
  FIELDS(Catalog<BuilderColorOption>)
};

/// The patterns, in their order.
class BuilderPatternOptionCatalog : public Catalog<BuilderPatternOption> {
  FIELDS(Catalog<BuilderPatternOption>)
};

/// A section that offers a catalog of painting options.
template <class TCatalog>
class BuilderOptionSubcategory : public BuilderSubcategory {
 public:
  Ref<TCatalog> GetOptions() const { return _options; }

 protected:
  BuilderOptionSubcategory() = default;

 private:
  Ref<TCatalog> _options;

  TEMPLATE_FIELDS(BuilderSubcategory, _options)
};

/// The section of the colours.
class BuilderColorSubcategory : public BuilderOptionSubcategory<BuilderColorOptionCatalog> {
  FIELDS(BuilderOptionSubcategory<BuilderColorOptionCatalog>)
};

/// The section of the patterns.
class BuilderPatternSubcategory : public BuilderOptionSubcategory<BuilderPatternOptionCatalog> {
  FIELDS(BuilderOptionSubcategory<BuilderPatternOptionCatalog>)
};

}  // namespace Corvane::World
