#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class ILightingElement;

/// What a lamp or a fire adds to the area that it stands in.
class LightingModifierConfig : public Asset {
 public:
  Engine::Color Color = Engine::Color::White;
  float IntensityOverride = 1;  // the area is at least this bright

  FIELDS(Asset, Color, IntensityOverride)
};

using LightingModifiers = OrderedMap<Ref<ILightingElement>, Ref<LightingModifierConfig>>;

/// The light at one time of day.
struct LightInterpolationProperty : Record {
  Engine::Color Color = Engine::Color::White;
  float Intensity = 1;
  float ModifierMultiplier = 0;  // how much lamps count, from 0 to 1
  float NormalizedInterpolationPoint = 0.5f;

  LightInterpolationProperty() = default;
  LightInterpolationProperty(Engine::Color color, float intensity, float modifierMultiplier, float point)
      : Color(color),
        Intensity(intensity),
        ModifierMultiplier(modifierMultiplier),
        NormalizedInterpolationPoint(point) {}

  Vector4 GetLightingColor() const { return {Color.R, Color.G, Color.B, Intensity}; }
  void Validate();

  FIELDS(Record, Color, Intensity, ModifierMultiplier, NormalizedInterpolationPoint)
};

/// The light of an area through the day, as points that are blended.
class LightingConfig : public Asset {
 public:
  static constexpr Vector4 Unlit{1, 1, 1, 1};

  /// Below the first point the light comes from the last one, round through 1. Above the last point it is unlit.
  Vector4 GetLightingColor(float interpolation, float& modifierMultiplier) const;
  /// The colour moves towards the mean of itself and the lamps, the intensity towards the brightest of them.
  Vector4 GetModifiedLightingColor(float interpolation, const LightingModifiers& modifiers) const;

  /// Pads to two points, and sorts them.
  void Loaded() override;

 private:
  void HandleLightPropertiesChanged();
  void SortByTime();

  std::vector<LightInterpolationProperty> _interpolationProperties;

  bool _requiresSort = false;

  FIELDS(Asset, _interpolationProperties)
};

}  // namespace Corvane::World
