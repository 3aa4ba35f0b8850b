/*
 * Keeps a prop's lighting in step with the area it is in and the prop it rests on. When the
 * transform has changed, the late update looks up the area and moves two things from the old one
 * to the new: the lighting request in the applicator, and the prop's own modifier if it gives
 * light. Requests are kept by requester, so an area, a disabled behaviour and an emitter enabler
 * can each place one and not overwrite the others. The static variant settles its request once,
 * for a fixed area.
 */
#include "game/Gameplay/lighting/LightingBehaviour.h"

#include "engine/graphics/Renderer.h"
#include "game/Gameplay/lighting/LightingArea.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void LightingElementTag::SetLightEmitterBehaviour(Ref<Object> requester, bool emittingLight) {
  _isLightEmitter = emittingLight;
  _lightingApplicator.RequestLightingState(requester, !emittingLight);
  SetCountedByArea(emittingLight);
}

void LightingElementTag::SetCountedByArea(bool isCounted) {
  const Ref<LightingArea> area = GetArea();
  // An emitter may be switched on before its area is known. UpdateLitState then counts it on
  // entering one.
  if (!area) return;

  if (isCounted) {
    area->AddLightingAreaLightElement(this);
  } else {
    area->RemoveLightingAreaModifier(this);
  }
}

void LightingBehaviour::Setup() {
  if (_manualSetup) return;
  GetLightingApplicator().SetRenderers(_active ? GetRenderers(GetTransform()) : nullptr);
}

void LightingBehaviour::OnInit(Shared<SavedProp>) {
  Setup();
  if (!_active) return;

  _parentChanged = GetProp()->OnParentChanged.Add(this, &LightingBehaviour::HandleParentChanged);
  // The event tells only of later changes, so the parent of the moment is handled here.
  HandleParentChanged(GetProp()->GetParentSurface());
}

void LightingBehaviour::OnPropInitialized(Shared<SavedProp>) {
  GetLightingApplicator().Initialize(GetGameplaySession()->GetLightingManager());
}

void LightingBehaviour::HandleParentChanged(Ref<PropParent> propParent) {
  const Ref<LightingBehaviour> parent = propParent ? propParent->GetProp()->GetLightingBehaviour() : nullptr;
  // Let go of the former parent first, also when there is no new one, or its switching would still
  // reach this prop.
  _parentEnabledChanged = {};
  if (parent) {
    _parentEnabledChanged = parent->OnEnabledStateChanged.Add(this, [this](bool isEnabled) { SetEnabled(isEnabled); });
  }
  // Takes over the parent's present state, and counts a missing parent as enabled. The change
  // raises this behaviour's own event in turn, so switching off a table reaches the plate on it,
  // and then the cup on the plate.
  SetEnabled(!parent || parent->IsEnabled());
}

void LightingBehaviour::Enabled() {
  // Withdraws the request made in Disabled and does not ask for light itself: that is left to the
  // area.
  GetLightingApplicator().RemoveRequester(this);
  SetCountedByArea(IsLightEmitter());
  OnEnabledStateChanged.Raise(true);
}

void LightingBehaviour::Disabled() {
  if (!GetLightingApplicator().HasRequester(this)) GetLightingApplicator().RequestLightingState(this, false);
  // The emitter flag keeps its value, from which Enabled counts the modifier again.
  SetCountedByArea(false);
  OnEnabledStateChanged.Raise(false);
}

void LightingBehaviour::LateUpdate() {
  // A prop that is only shown, as in a preview, has no session.
  if (!GetGameplaySession()) return;

  const uint32_t changeCount = GetTransform()->GetChangeCount();
  // The exchange stores the new count and yields the old one. As the field starts at 0, the first
  // pass always looks for an area; after that a prop at rest skips the search.
  if (std::exchange(_seenChangeCount, changeCount) != changeCount) UpdateLitState(/*fade=*/true, /*force=*/false);
  GetLightingApplicator().NotifyUpdate();
}

void LightingBehaviour::UpdateLitState(bool fade, bool force) {
  const Shared<LightingManager>& manager = GetGameplaySession()->GetLightingManager();
  const Ref<LightingArea> area = manager->GetLightingArea(GetTransform()->GetPosition());
  if (area && area == _currentLightingArea && !force) return;

  LightingApplicator& applicator = GetLightingApplicator();
  if (_currentLightingArea.IsSet()) {
    // GetArea still returns the old area here, so this has to come before the field is replaced.
    // Otherwise the modifier would stay behind in the area that was left.
    SetCountedByArea(false);
    applicator.RemoveRequester(_currentLightingArea);
  }
  _currentLightingArea = area;
  if (!area) return;

  // Now GetArea returns the new area. A disabled emitter is left out, as in Disabled.
  SetCountedByArea(IsLightEmitter() && IsEnabled());
  // The area itself is the requester, which lets the next change of area withdraw exactly this
  // request.
  applicator.RequestLightingState(area, true);
  if (fade) {
    applicator.SetLightingConfigIndexWithFade(manager->GetLightingAreaId(area), force);
  } else {
    applicator.SetLightingConfigIndex(manager->GetLightingAreaId(area), force);
  }
}

void StaticLightingBehaviour::Setup() { GetLightingApplicator().SetRenderers(GetRenderers(GetTransform())); }

void StaticLightingBehaviour::OnPropInitialized(Shared<SavedProp>) {
  LightingApplicator& applicator = GetLightingApplicator();
  if (applicator.GetRenderers().IsEmpty()) Setup();

  const int index = GetGameplaySession()->GetLightingManager()->GetLightingAreaId(_influencingArea);
  applicator.SetLightingConfigIndex(index, /*force=*/false);
  // The request is made in its own name, since there may be no area to make it.
  applicator.RequestLightingState(this, _influencingArea != nullptr);
}

void LightingEmitterEnabler::SetEmitting(bool isEmitting) {
  if (_lightingBehaviour) _lightingBehaviour->SetLightEmitterBehaviour(this, isEmitting);
}

REGISTER(LightingElementTag)
REGISTER(LightingBehaviour)
REGISTER(StaticLightingBehaviour)
REGISTER(LightingEmitterEnabler)

}  // namespace Corvane::World
