#pragma once

#include "engine/math/Color.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Engine {
class Texture;
}

namespace Corvane::World {

class ColorPair;

/// A colour's GUID; content names "things/Leaf". No text or all zeros gives a random one, which matches nothing saved.
struct SerializedGuid : Guid {
  SerializedGuid(Guid guid = {}) : Guid(guid) {}

  friend void ReadContent(SerializedGuid& guid, const JsonValue& json, ContentReader& reader);
};

/// One row of a palette.
class ColorVariation : public Record {
 public:
  Guid GetGuid() const { return _guid; }
  const Text& GetDisplayName() const { return _displayName; }
  Color GetDisplayColor() const { return _displayColor; }

 private:
  SerializedGuid _guid;  // what props save
  Text _displayName;
  Color _displayColor;

  FIELDS(Record, _guid, _displayName, _displayColor)
};

/// The colours that a grey picture can take. Variation i owns row i of the lookup texture, from the bottom.
class ColorVariationSet : public ExtendedCatalogEntry {
 public:
  Ref<Texture> GetLookupTexture() const { return _lookupTexture; }
  Ref<Texture> GetGradientsTexture() const { return _gradientsTexture; }
  ReadOnlyList<Shared<ColorVariation>> GetVariations() const { return _variations; }

  /// Of the first variation with that GUID, or none.
  std::optional<int> TryGetVariationIndex(Guid guid) const;
  Shared<ColorVariation> TryGetVariation(Guid guid) const;
  bool HasVariation(Guid guid) const { return TryGetVariationIndex(guid).has_value(); }
  /// 0 for an unknown one.
  int GetVariationIndex(Guid guid) const { return TryGetVariationIndex(guid).value_or(0); }
  /// By display colour and primary colour; the first of equally near ones. None of an empty set.
  Shared<ColorVariation> GetClosestVariationToColor(const ColorPair& colorPair) const;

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
