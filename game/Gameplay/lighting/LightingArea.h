#pragma once

#include "game/Gameplay/lighting/ILightingElement.h"
#include "game/Gameplay/lighting/LightingConfig.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

/// A part of a location that has one light. A session heeds its first four.
class LightingArea : public PropTag {
 public:
  Ref<LightingConfig> GetLightingConfig() const { return _lightingConfig; }
  bool IsPointInsideArea(Vector3 worldPoint) const;
  /// With the lamps that stand in it.
  Vector4 GetLightingColor(float interpolation) const;

  /// Of the intensity; timelines dim an area by it.
  float GetLightingMultiplier() const { return _lightingMultiplier; }
  void SetLightingMultiplier(float multiplier) { _lightingMultiplier = multiplier; }

  /// One that gives no light is ignored.
  void AddLightingAreaLightElement(Ref<ILightingElement> lightingElement);
  void RemoveLightingAreaModifier(Ref<ILightingElement> lightingElement) { _modifiers.Remove(lightingElement); }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;

 private:
  Ref<LightingConfig> _lightingConfig;
  Ref<Collider> _areaCollider;

  float _lightingMultiplier = 1;
  LightingModifiers _modifiers;

  FIELDS(PropTag, _lightingConfig, _areaCollider)
};

/// Areas that one clip of a timeline dims together.
class LightingAreaGroup : public Component {
 public:
  List<Ref<LightingArea>> LightingAreas;

  FIELDS(Component, LightingAreas)
};

}  // namespace Corvane::World
