/*
 * Enters an area in its session's lighting manager while its prop is spawned, and mixes its colour
 * from its config, the modifiers registered with it and its multiplier.
 */
#include "game/Gameplay/lighting/LightingArea.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

void LightingArea::OnInit(Shared<SavedProp>) { GetGameplaySession()->GetLightingManager()->AddLightingArea(this); }

void LightingArea::OnDespawn() { GetGameplaySession()->GetLightingManager()->RemoveLightingArea(this); }

bool LightingArea::IsPointInsideArea(Vector3 worldPoint) const { return _areaCollider->Contains(worldPoint); }

Vector4 LightingArea::GetLightingColor(float interpolation) const {
  // The fourth component is the intensity, so the multiplier dims without shifting the hue: (1,
  // 0.5, 0, 0.8) at 0.5 gives (1, 0.5, 0, 0.4).
  return _lightingConfig->GetModifiedLightingColor(interpolation, _modifiers) * Vector4(1, 1, 1, _lightingMultiplier);
}

void LightingArea::AddLightingAreaLightElement(Ref<ILightingElement> lightingElement) {
  // The config reads every stored modifier without a null check.
  if (lightingElement && lightingElement->GetLightingModifier())
    _modifiers.Set(lightingElement, lightingElement->GetLightingModifier());
}

REGISTER(LightingArea)
REGISTER(LightingAreaGroup)

}  // namespace Corvane::World
