/*
 * Reads the ids of colour variations from content, and finds a variation in a set by its id or by
 * its nearness to a colour.
 */
#include "game/data/colors/ColorVariationSet.h"

#include "engine/graphics/Texture.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "game/data/colors/ColorPair.h"
#include "game/util/ColorUtils.h"

namespace Corvane::World {

void ReadContent(SerializedGuid& guid, const JsonValue& json, ContentReader&) {
  const std::string& text = json.AsString();
  const std::optional<Guid> written = Guid::Parse(text);
  // Text that is there but isn't a guid is an error; empty text is let through to get an id below.
  if (!written && !text.empty()) {
    throw ContentError(Format("There is no colour \"{0}\" in catalogs/colors (\"things/Leaf\" is one).", text));
  }
  guid = written.value_or(Guid());
  // The id is random, so it differs from one reading to the next and can't be relied on in saved
  // data.
  if (guid.IsEmpty()) guid = Random::NewGuid();
}

std::optional<int> ColorVariationSet::TryGetVariationIndex(Guid guid) const {
  for (int index = 0; index < _variations.Count(); ++index) {
    // Unset variations are passed over but still counted, so the index fits _variations.
    if (_variations[index] && _variations[index]->GetGuid() == guid) return index;
  }
  return std::nullopt;
}

Shared<ColorVariation> ColorVariationSet::TryGetVariation(Guid guid) const {
  const std::optional<int> index = TryGetVariationIndex(guid);
  return index ? _variations[*index] : nullptr;
}

Shared<ColorVariation> ColorVariationSet::GetClosestVariationToColor(const ColorPair& colorPair) const {
  Shared<ColorVariation> closest;
  float least = Infinity;
  for (const Shared<ColorVariation>& variation : _variations) {
    const float distance = ColorUtils::GetColorDistance(variation->GetDisplayColor(), colorPair.GetPrimaryColor());
    // Only a strictly nearer one replaces the choice: of distances 4, 2 and 2 the second wins. The
    // pair's secondary colour plays no part, and an empty set gives none.
    if (distance >= least) continue;
    least = distance;
    closest = variation;
  }
  return closest;
}

REGISTER(ColorVariation)
REGISTER(ColorVariationSet)
REGISTER(ColorVariationSetCatalog)

}  // namespace Corvane::World
