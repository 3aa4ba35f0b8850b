/*
 * Works out the light of an area for a time of day. Loading pads and sorts the points, and the
 * lookup relies on that order to find the two neighbours of a time and blend them. The same blend
 * yields how much lamps count, which then decides how far the plain colour moves towards the
 * lamps.
 */
#include "game/Gameplay/lighting/LightingConfig.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Corvane::World {

void LightInterpolationProperty::Validate() {
  NormalizedInterpolationPoint = Clamp01(NormalizedInterpolationPoint);
  Intensity = std::max(Intensity, 0.0f);
}

Vector4 LightingConfig::GetLightingColor(float interpolation, float& modifierMultiplier) const {
  const auto& points = _interpolationProperties;
  if (points.size() == 1) {
    modifierMultiplier = points[0].ModifierMultiplier;
    return points[0].GetLightingColor();
  }

  const float time = Clamp01(interpolation);
  // Finds the first point later than the time. The last point also matches its own exact time, so
  // the unlit case begins just after it.
  const auto upper = std::ranges::find_if(points, [&](const LightInterpolationProperty& point) {
    const float at = point.NormalizedInterpolationPoint;
    return time < at || (time == at && &point == &points.back());
  });
  if (upper == points.end()) {
    modifierMultiplier = 0;
    return Unlit;
  }

  const bool wraps = upper == points.begin();
  const LightInterpolationProperty& lower = wraps ? points.back() : *(upper - 1);
  // Moves the last point to the day before, so that the span runs forwards. With points at 0.2 and
  // 0.8 and a time of 0.1, it starts at -0.2 and the share is 0.3 / 0.4 = 0.75.
  const float start = lower.NormalizedInterpolationPoint - (wraps ? 1 : 0);
  const float share = InverseLerp(start, upper->NormalizedInterpolationPoint, time);
  modifierMultiplier = Lerp(lower.ModifierMultiplier, upper->ModifierMultiplier, share);
  return glm::mix(lower.GetLightingColor(), upper->GetLightingColor(), share);
}

Vector4 LightingConfig::GetModifiedLightingColor(float interpolation, const LightingModifiers& modifiers) const {
  float multiplier = 0;
  const Vector4 plain = GetLightingColor(interpolation, multiplier);

  Vector3 sum = plain;
  float peak = plain.w;
  for (const auto& [element, modifier] : modifiers) {
    sum += Vector3(modifier->Color.R, modifier->Color.G, modifier->Color.B);
    peak = std::max(peak, modifier->IntensityOverride);
  }
  // The plain colour counts as one more entry in the mean, so without lamps the divisor is 1 and
  // the result is the plain light.
  const Vector4 lit(sum / static_cast<float>(modifiers.Count() + 1), peak);
  // With a plain intensity of 0.5, a lamp of 0.9 and a multiplier of 0.5, the intensity becomes
  // 0.7.
  return plain + (lit - plain) * Clamp01(multiplier);
}

void LightingConfig::Loaded() {
  HandleLightPropertiesChanged();
  if (_requiresSort) SortByTime();
}

void LightingConfig::HandleLightPropertiesChanged() {
  while (_interpolationProperties.size() < 2) {
    // The number serves as intensity, lamp multiplier and time alike. An empty list gets a dark
    // point at 0 and a full one at 1; a single point gets just the latter.
    const auto place = static_cast<float>(_interpolationProperties.size());
    _interpolationProperties.emplace_back(Color::White, place, place, place);
  }
  _requiresSort =
      !std::ranges::is_sorted(_interpolationProperties, {}, &LightInterpolationProperty::NormalizedInterpolationPoint);
}

void LightingConfig::SortByTime() {
  // Clamping changes the sort key, so it goes first. Points at 1.3 and 1.1 both become 1 and keep
  // their order.
  for (LightInterpolationProperty& point : _interpolationProperties) point.Validate();
  std::ranges::stable_sort(_interpolationProperties, {}, &LightInterpolationProperty::NormalizedInterpolationPoint);
  _requiresSort = false;
}

REGISTER(LightingModifierConfig)
REGISTER(LightInterpolationProperty)
REGISTER(LightingConfig)

}  // namespace Corvane::World
