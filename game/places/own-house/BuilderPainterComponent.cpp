/*
 * Turns the painter's path over surfaces into calls that preview, apply or revert paint on their
 * presentations. _pendingPaintableComponent carries the hovered surface from the start of a
 * potential drop to its end. Whichever path ends the hover takes it out with std::exchange, so a
 * surface is applied or reverted once. Initialize must come before the first hover, because a
 * painter without an option starts no preview.
 */
#include "game/places/own-house/BuilderPainterComponent.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/places/own-house/BuilderPaintableSurfaceComponent.h"
#include "game/places/own-house/BuilderPaintableSurfacePresentationComponent.h"

namespace Corvane::World {

void BuilderPainterComponent::Initialize(Ref<BuilderSubcategory> subcategory, Ref<BuilderPaintingOption> option) {
  _subcategory = subcategory;
  _option = option;
  if (!_paintOnTip) return;
  // Only a BuilderColorOption tints the tip; with another kind of option it is white.
  const auto color = option.As<BuilderColorOption>();
  _paintOnTip->SetColor(color ? color->GetColor() : Color::White);
  _paintOnTip->GetOwner()->SetActive(true);
}

// The hover tracker has listened since OnInit, and hears of the drag's end first: the surface has its paint by then.
void BuilderPainterComponent::OnPropInitialized(Shared<SavedProp>) {
  GetProp()->GetMovableComponent()->LetOntoPanel();
  UntilDespawn(GetProp()->GetMovableComponent()->OnDragEnded.Add(this, &BuilderPainterComponent::DespawnPainter));
}

Vector3 BuilderPainterComponent::GetViewportPosition() const {
  return GetGameplaySession()->GetWorldCamera()->WorldToViewportPoint(GetTransform()->GetPosition());
}

void BuilderPainterComponent::InvokePreviewTransitionStarted() {
  _onPreviewTransitionStarted.Raise(this, _pendingPaintableComponent);
  OnPreviewTransitionStarted.Raise(this, _pendingPaintableComponent);
}

void BuilderPainterComponent::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  if (!_option) return;
  _pendingPaintableComponent = target->GetTag<BuilderPaintableSurfaceComponent>();
  if (_pendingPaintableComponent) _pendingPaintableComponent->GetPresentation()->StartTrackingPainterProp(this);
}

void BuilderPainterComponent::HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) {
  // The end of a potential drop during an active drag means that the painter merely left the
  // surface, so the preview is undone. Otherwise it was let go there.
  if (GetProp()->IsDespawning()) return;
  if (GetProp()->GetMovableComponent()->IsDragActive()) return RevertPendingPaintable();

  // The field is emptied before the painter despawns, so that a later Disabled finds nothing to
  // revert and the new paint stays.
  if (const auto surface = std::exchange(_pendingPaintableComponent, nullptr)) {
    surface->GetPresentation()->StartApplyTransition(_option);
    surface->StoreOptionData(_subcategory, _option);
  }
  DespawnPainter();
}

void BuilderPainterComponent::Disabled() { RevertPendingPaintable(); }

void BuilderPainterComponent::RevertPendingPaintable() {
  const auto surface = std::exchange(_pendingPaintableComponent, nullptr);
  if (surface) surface->GetPresentation()->StartRevertPreviewTransition();
}

void BuilderPainterComponent::DespawnPainter() {
  // The end of the drag and the end of the drop can both lead here; the second call finds the prop
  // despawning and does nothing.
  if (_option && !GetProp()->IsDespawning()) GetPropLifeTimeUtils()->Despawn(GetProp());
}

REGISTER(BuilderPainterComponent)

}  // namespace Corvane::World
