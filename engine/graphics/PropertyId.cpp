/*
 * Gives each property name a number, which is its place in one table shared by the whole program.
 * Making an id looks its name up from the front and adds it if it is new; GetName goes the other
 * way. Names are never removed, so a number stays good, but it depends on which ids were made
 * first and means nothing in another run.
 */
#include "engine/graphics/PropertyId.h"

#include <algorithm>
#include <deque>

namespace Engine {
namespace {

/// Made on first use, because ids are statics of other files.
std::deque<std::string>& GetPropertyNames() {
  // Entry 0 is taken from the start, for the id that stands for no property. A deque leaves its
  // strings in place when it grows at the end, so what GetName returned stays valid.
  static std::deque<std::string> names(1);
  return names;
}

}  // namespace

PropertyId::PropertyId(std::string_view name) {
  std::deque<std::string>& names = GetPropertyNames();
  _number = static_cast<int>(std::find(names.begin() + 1, names.end(), name) - names.begin());
  // A name that wasn't found gets the distance to the end, which is just where it is now added:
  // with 3 entries, the new one is number 3.
  if (_number == std::ssize(names)) names.emplace_back(name);
}

const std::string& PropertyId::GetName() const { return GetPropertyNames()[_number]; }

const PropertyId BaseProperties::MainTexture = "_MainTex";
const PropertyId BaseProperties::MainTextureTransform = "_MainTex_ST";
const PropertyId BaseProperties::Tint = "_Color";
const PropertyId BaseProperties::SecondTexture = "_SecondaryTex";
const PropertyId BaseProperties::SecondTextureTransform = "_SecondaryTex_ST";
const PropertyId BaseProperties::SecondShare = "_FadeSwap";
const PropertyId BaseProperties::ScrollOffset = "_initialOffset";
const PropertyId BaseProperties::ScrollVelocity = "_scrollVelocity";
const PropertyId BaseProperties::Palette = "_LookupTex";
const PropertyId BaseProperties::PaletteRow = "_VariationV";
const PropertyId BaseProperties::LightTable = "_lightingColors";
const PropertyId BaseProperties::LightIndex = "_lightingConfigId";
const PropertyId BaseProperties::LightFadeColor = "_fadeColor";
const PropertyId BaseProperties::LightFadeProgress = "_fadeLerpValue";
const PropertyId BaseProperties::StencilComparison = "_StencilComparison";
const PropertyId BaseProperties::StencilReference = "_StencilRef";

}  // namespace Engine
