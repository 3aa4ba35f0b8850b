/*
 * Finds the liquid nearest to a colour, and the result of mixing two liquids. Both are linear
 * searches that favour the earlier element, so the order of entries and rules matters.
 */
#include "game/data/props/LiquidCatalog.h"

#include <limits>

#include "game/util/ColorUtils.h"

namespace Corvane::World {

bool LiquidMixingRule::Matches(Ref<LiquidCatalogEntry> liquidA, Ref<LiquidCatalogEntry> liquidB) const {
  return (_liquidA == liquidA && _liquidB == liquidB) || (_liquidA == liquidB && _liquidB == liquidA);
}

Ref<LiquidCatalogEntry> LiquidCatalog::GetClosestLiquidToColor(const ColorPair& colorPair) const {
  Ref<LiquidCatalogEntry> closest;
  // Starts at the largest float so that the first ordinary distance wins. The strict comparison
  // below keeps the earlier of equals: distances of 0.4, 0.2 and 0.2 give the second liquid.
  float leastDistance = std::numeric_limits<float>::max();
  for (const Ref<LiquidCatalogEntry>& liquid : _entries) {
    const float distance =
        ColorUtils::GetColorDistance(liquid->GetColorPair().GetPrimaryColor(), colorPair.GetPrimaryColor());
    if (distance < leastDistance) {
      closest = liquid;
      leastDistance = distance;
    }
  }
  return closest;
}

bool LiquidCatalog::TryGetMixingRule(Ref<LiquidCatalogEntry> liquidA, Ref<LiquidCatalogEntry> liquidB,
                                     Ref<LiquidCatalogEntry>& result) const {
  // Comes before the rules, so a rule that pairs a liquid with itself is never reached.
  if (liquidA == liquidB) {
    result = liquidA;
    return true;
  }
  for (const LiquidMixingRule& rule : _liquidMixingRules) {
    if (!rule.Matches(liquidA, liquidB)) continue;
    // The first matching rule ends the search; a later rule for the same pair has no effect.
    result = rule.GetResult();
    return true;
  }
  result = _mixingFailureResult;
  return false;
}

REGISTER(LiquidCatalogEntry)
REGISTER(LiquidMixingRule)
REGISTER(LiquidCatalog)

}  // namespace Corvane::World
