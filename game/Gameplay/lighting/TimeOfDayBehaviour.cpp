/*
 * Turns the light level into the look of lines, sprites and renderers. Each tag subscribes to the
 * session's LightingManager when its prop is initialised, and is given the present level at once
 * if there is one. Later changes arrive through HandleLightInterpolationChanged until the prop
 * despawns.
 */
#include "game/Gameplay/lighting/TimeOfDayBehaviour.h"

#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/util/GradientUtils.h"

namespace Corvane::World {

void TimeOfDayBehaviour::OnPropInitialized(Shared<SavedProp>) {
  const Shared<LightingManager> lighting = GetGameplaySession()->GetLightingManager();
  UntilDespawn(
      lighting->OnLightingInterpolationChanged.Add(this, &TimeOfDayBehaviour::HandleLightInterpolationChanged));
  // A prop that comes later than the place, out of the builder, would wait for the next dawn or dusk.
  if (lighting->HasLightingInterpolation())
    HandleLightInterpolationChanged(lighting->GetCurrentLightingInterpolation());
}

void DayNightLineGradientSwap::SetSwapValue(float value) {
  GradientUtils::LerpNonAlloc(_nightGradient, _dayGradient, Clamp01(value), _resultGradient, _precision);
  _lineRenderer->SetColors(_resultGradient);
}

void DayNightSpriteColorSwap::SetSwapValue(float value) {
  _spriteRenderer->SetColor(Lerp(_dayColor, _nightColor, _invert ? 1 - value : value));
}

void DayNightSpriteFade::OnPropInitialized(Shared<SavedProp> savedProp) {
  // Read before the base call, which may fade the sprite at once. Read afterwards, on a night at
  // light 0, it would be 0 and the sprite would never come back.
  _initialAlpha = _spriteRenderer->GetColor().A;
  TimeOfDayBehaviour::OnPropInitialized(savedProp);
}

void DayNightSpriteFade::HandleLightInterpolationChanged(float lightTime) {
  const float share = _invert ? 1 - lightTime : lightTime;
  // Scales the initial alpha and not the current one, so that fades don't pile up: 0.8 at a share
  // of 0.5 gives 0.4 however often this runs.
  _spriteRenderer->SetColor(_spriteRenderer->GetColor().WithAlpha(_initialAlpha * share));
}

void NightActiveRenderer::HandleLightInterpolationChanged(float lightTime) {
  // Inverted and with a threshold of 0.75, it shows once the light is down to 0.25. A threshold of
  // 0 shows it at every level from 0 to 1.
  _nightOnRenderer->SetEnabled((_invert ? 1 - lightTime : lightTime) >= _nightThreshold);
}

REGISTER(TimeOfDayBehaviour)
REGISTER(DayNightLineGradientSwap)
REGISTER(DayNightSpriteColorSwap)
REGISTER(DayNightSpriteFade)
REGISTER(NightActiveRenderer)

}  // namespace Corvane::World
