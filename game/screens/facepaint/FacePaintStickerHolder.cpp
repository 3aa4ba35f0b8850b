/*
 * Keeps at most one loose sticker over the face and lets a finger drag it until it is baked into
 * the canvas or destroyed. Spawning and committing both end in ClearActiveSticker, which lets go
 * of the finger before the sticker goes. Initialize has to run before a sticker can appear, since
 * SpawnSticker leaves early without a canvas and the move reaches the camera through the character
 * prop.
 */
#include "game/screens/facepaint/FacePaintStickerHolder.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/screens/facepaint/FacePaintCanvas.h"
#include "game/screens/facepaint/FacePaintStickerItem.h"
#include "game/screens/facepaint/FacePaintToolSelection.h"

namespace Corvane::World {

void FacePaintStickerHolder::Initialize(Ref<FacePaintCanvas> canvas, Ref<PropComponent> characterProp) {
  _canvas = canvas;
  _characterProp = characterProp;
}

void FacePaintStickerHolder::Enabled() { _interactionCollider->SetEnabled(true); }

void FacePaintStickerHolder::Disabled() {
  if (_interactionCollider) _interactionCollider->SetEnabled(false);
}

void FacePaintStickerHolder::SpawnSticker(Shared<FacePaintToolSelection> selection) {
  // Comes before the checks, so a selection without a picture still ends the sticker before it.
  CommitActiveSticker();
  if (!selection->StickerTexture || !_canvas || !_canvas->GetInputRenderer()) return;

  const Ref<Transform> place = _spawnPoint ? _spawnPoint : GetTransform();
  _activeSticker = Instantiate(_stickerItemTemplate, GetTransform(), place->GetPosition(), place->GetRotation());
  _activeSticker->Initialize(selection->StickerTexture, selection->StickerWorldSize,
                             _canvas->GetInputRenderer()->GetSortingOrder());
  _activeSticker->OnDeleteButtonClicked.Add(this, &FacePaintStickerHolder::ClearActiveSticker).Keep();
}

bool FacePaintStickerHolder::CommitActiveSticker() {
  // Baking needs the sticker, so it has to come before the clear. The sticker is gone afterwards
  // even when nothing was baked.
  const bool isBaked = _activeSticker && _canvas && _canvas->ApplySticker(_activeSticker);
  ClearActiveSticker();
  return isBaked;
}

void FacePaintStickerHolder::ClearActiveSticker() {
  _finger.LetGoOfAll();
  // The field is emptied before the destruction, so HasActiveSticker is false by then and a second
  // call does nothing.
  if (_activeSticker) Destroy(std::exchange(_activeSticker, nullptr)->GetOwner());
}

void FacePaintStickerHolder::OnPointerDown(Shared<TouchEventData> touch) {
  if (!_activeSticker || !_activeSticker->IsPositionInsideSticker(touch->GetCurrentWorldPosition())) return;
  // Drops the claim of the finger before, so the latest one on the sticker moves it alone.
  _finger.LetGoOfAll();
  _finger.Claim(touch, _characterProp->GetGameplaySession());
}

void FacePaintStickerHolder::OnDrag(Shared<TouchEventData> touch) {
  if (_finger.Has(touch)) MoveStickerTo(touch->GetPosition());
}

void FacePaintStickerHolder::MoveStickerTo(Vector2 screenPosition) const {
  if (!_activeSticker) return;
  const Vector2 finger = _characterProp->GetGameplaySession()->GetWorldCamera()->ScreenToWorldPoint(screenPosition);
  const Ref<Transform> sticker = _activeSticker->GetTransform();
  // Depth stays as it was. A finger at (2, 3) with an offset of (0, 0.5) puts the sticker at (2,
  // 3.5).
  sticker->SetPosition({finger + _dragOffset, sticker->GetPosition().z});
}

void FacePaintStickerHolder::LateUpdate() {
  Matrix4 localToCanvasUv;
  // The canvas needs no check of its own here, since SpawnSticker makes no sticker without one.
  if (!_activeSticker || !_canvas->GetMaskTexture()) return;
  if (!_canvas->TryGetLocalToCanvasUvMatrix(_activeSticker->GetTransform(), localToCanvasUv)) return;
  _activeSticker->UpdateMask(_canvas->GetMaskTexture(), localToCanvasUv);
}

REGISTER(FacePaintStickerHolder)

}  // namespace Corvane::World
