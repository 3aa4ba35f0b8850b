/*
 * Lists revealers while they are switched on, and scales those of candles and fires along a
 * looping curve. A revealer stays out of the shared list until its prop is initialised. The
 * fireplace sets only the scale factor and the colour modifier; the inherited LateUpdate turns
 * that factor into a size.
 */
#include "game/Gameplay/lighting/RevealerBehaviour.h"

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"

namespace Corvane::World {

void RevealerBehaviour::OnPropInitialized(Shared<SavedProp>) {
  _initialized = true;
  SetEffectEnabled(IsActiveAndEnabled());
}

void RevealerBehaviour::SetEffectEnabled(bool isEnabled) {
  if (!_initialized) return;

  if (_revealerRenderer) _revealerRenderer->SetEnabled(isEnabled);
  // Taken out first, so that a second call with true moves it to the end instead of listing it
  // twice.
  s_revealers.Remove(this);
  if (isEnabled) s_revealers.Add(this);
}

void CandleRevealerEffect::LateUpdate() {
  if (!GetRevealerRenderer()->IsEnabled()) return;

  // The last key ends the loop: with a period of 1, a time of 0.9 and a step of 0.2 give 0.1.
  // Without keys the time stays at 0.
  const float period = _curve.GetKeys().empty() ? 0 : _curve.GetKeys().back().Time;
  _time = period > 0 ? Repeat(_time + Clock::GetDeltaTime(), period) : 0;
  GetRevealerRenderer()->GetTransform()->SetLocalScale(Vector3(_curve.Evaluate(_time) * _scaleMultiplier));
}

void FirePlaceRevealerEffect::Created() {
  _stateChanged = _stateMachineComponent->OnStateChanged.Add(this, [this](const auto&) { HandleStateChanged(); });
}

void FirePlaceRevealerEffect::OnPropInitialized(Shared<SavedProp> savedProp) {
  CandleRevealerEffect::OnPropInitialized(savedProp);
  // The event tells only of changes, so the state that the fire is already in is applied here.
  HandleStateChanged();
}

void FirePlaceRevealerEffect::HandleStateChanged() {
  for (const StateToRevealerProperties& properties : _stateToRevealerProperties) {
    if (properties.FirePlaceState != _stateMachineComponent->GetCurrentStatePair().GetState()) continue;
    _scaleMultiplier = properties.RevealerScale;
    SetObscurerColorModifier(properties.ObscurerColorModifier);
    return;
  }
}

ON_RESET(Game, &RevealerBehaviour::Reset)
REGISTER(RevealerBehaviour)
REGISTER(CandleRevealerEffect)
REGISTER(FirePlaceRevealerEffect::StateToRevealerProperties)
REGISTER(FirePlaceRevealerEffect)

}  // namespace Corvane::World
