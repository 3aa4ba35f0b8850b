#pragma once

#include "engine/math/Color.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Engine {
class Texture;
}

namespace Corvane::World {

/// One row of a palette.
class ColorVariation : public Record {
 public:
  Guid GetGuid() const { return _guid; }
  const Text& GetDisplayName() const { return _displayName; }
  Color GetDisplayColor() const { return _displayColor; }

 private:
  Guid _guid;  // what props save
  Text _displayName;
  Color _displayColor;

  FIELDS(Record, _guid, _displayName, _displayColor)
};

/// The colours that a grey picture can take. Variation i owns row i of the lookup texture, from the bottom.
class ColorVariationSet : public ExtendedCatalogEntry {
 public:
  Ref<Texture> GetLookupTexture() const { return _lookupTexture; }
  Ref<Texture> GetGradientsTexture() const { return _gradientsTexture; }
  List<Shared<ColorVariation>> GetVariations() const { return _variations; }

 private:
  Ref<Texture> _lookupTexture;
  Ref<Texture> _gradientsTexture;            // may be none
  List<Shared<ColorVariation>> _variations;  // recipes save a place in this list

  FIELDS(ExtendedCatalogEntry, _lookupTexture, _gradientsTexture, _variations)
};

/// Every set of colours.
class ColorVariationSetCatalog : public Catalog<ColorVariationSet> {
  FIELDS(Catalog<ColorVariationSet>)
};

}  // namespace Corvane::World
