/*
 * Holds the lighting areas of a session and turns them into the colour table that shaders read. An
 * area's place in the list is also its index in the table, so both change together when an area
 * goes. The time of day is stored when it is set, but reaches the table at the next update.
 */
#include "game/Gameplay/lighting/LightingManager.h"

#include "engine/graphics/Shader.h"
#include "game/Gameplay/lighting/LightingArea.h"

namespace Corvane::World {

// Shaders have a valid, all-white table before the first update.
LightingManager::LightingManager() { InitializeShaderProperties(_lightingColors); }

LightingManager::ColorTable LightingManager::GetDefaultColorArray() {
  ColorTable colors;
  colors.fill(LightingConfig::Unlit);
  return colors;
}

void LightingManager::InitializeShaderProperties(const ColorTable& colors) {
  PropertyBlock& globals = Shader::GetGlobals();
  globals.SetInt(LightingConstants::LightingConfigIndex, LightingDisabledConfigIndex);
  globals.SetColor(LightingConstants::FadeColor, Color::White);
  globals.SetFloat(LightingConstants::FadeLerpValue, 1);
  globals.SetVectors(LightingConstants::LightColorsArray, colors);
}

void LightingManager::SetCurrentLightingInterpolation(float interpolation) {
  _currentLightingInterpolation = interpolation;
  _hasLightingInterpolation = true;
  // Raised last, so a listener that reads the time back gets the new one.
  OnLightingInterpolationChanged.Raise(interpolation);
}

void LightingManager::UpdateLightingAreas() {
  for (int i = 0; i < TotalConfigCount; ++i) {
    const Ref<LightingArea> area = i < _lightingAreas.Count() ? _lightingAreas[i] : nullptr;
    if (!area) {
      // Entry 4 always ends here, as no more than four areas are let in. An entry freed by a
      // removal turns white again too.
      _lightingColors[i] = LightingConfig::Unlit;
    } else if (area->IsActiveAndEnabled()) {
      _lightingColors[i] = area->GetLightingColor(_currentLightingInterpolation);
    }
  }
  Shader::GetGlobals().SetVectors(LightingConstants::LightColorsArray, _lightingColors);
}

void LightingManager::AddLightingArea(Ref<LightingArea> area) {
  if (_lightingAreas.Count() < MaxConfigCount) _lightingAreas.Add(area);
}

Ref<LightingArea> LightingManager::GetLightingArea(Vector3 worldPosition) const {
  for (Ref<LightingArea> area : _lightingAreas) {
    if (area->IsPointInsideArea(worldPosition)) return area;
  }
  return nullptr;
}

}  // namespace Corvane::World
