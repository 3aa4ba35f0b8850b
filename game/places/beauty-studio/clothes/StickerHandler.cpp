/*
 * Keeps the loose stickers of a garment and lets one finger at a time move one of them. Touching a
 * sticker selects it and starts the drag, and lifting the finger lays it down, sends it back or
 * throws it away. Each removal goes through RemoveSticker, which clears the drag and the selection
 * first. Baking paints the stickers into the pieces but leaves them in the list.
 */
#include "game/places/beauty-studio/clothes/StickerHandler.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/places/beauty-studio/clothes/StickerItem.h"

namespace Corvane::World {

void StickerHandler::AddSticker(Ref<StickerItem> sticker) {
  if (!sticker || _stickers.Contains(sticker)) throw ArgumentError("The sticker is none, or has been added before.");
  sticker->UpdateMask(GetTargetDrawableItemGroup());
  sticker->OnDeleteButtonClicked.Add(this, [this, sticker] { DespawnSticker(sticker); }).Keep();
  _stickers.Add(sticker);
  PlaySound(_comingSfx);
}

void StickerHandler::MoveSelectionTo(Ref<StickerItem> sticker) {
  if (_selectedSticker) _selectedSticker->SetSelected(false);
  sticker->SetSelected(true);
  _selectedSticker = sticker;
}

void StickerHandler::RemoveSticker(Ref<StickerItem> sticker) {
  if (!sticker || !_stickers.Contains(sticker)) throw ArgumentError("There is no such sticker.");
  // Otherwise the finger would go on moving a sticker that is no longer in the list.
  if (sticker == _draggedSticker) _finger.LetGoOfAll();
  if (sticker == _selectedSticker) _selectedSticker = nullptr;
  _stickers.Remove(sticker);
}

void StickerHandler::DespawnSticker(Ref<StickerItem> sticker) {
  RemoveSticker(sticker);
  sticker->Despawn(GetProp());
}

void StickerHandler::DespawnAllStickers() {
  // Each pass takes its sticker out of the list. Going from the end, that shifts none of those
  // still to come.
  for (Ref<StickerItem> sticker : _stickers.Backwards()) DespawnSticker(sticker);
}

void StickerHandler::ApplyAllStickers() {
  const Ref<DrawableItemGroup> group = GetTargetDrawableItemGroup();
  if (!group) return;
  // Stickers are painted in the order in which they were added, so a later one goes over an
  // earlier one.
  for (Ref<StickerItem> sticker : _stickers) {
    for (Ref<DrawableItem> item : group->GetDrawableItems()) sticker->ApplyToDrawableItem(item, group);
  }
}

// Dragging

void StickerHandler::DragSticker(Ref<StickerItem> sticker, Shared<TouchEventData> touch) {
  if (!_finger.IsEmpty()) return;
  // This only counts while the finger is claimed, so the drag methods ask the claim first.
  _draggedSticker = sticker;
  _finger.Claim(touch, GetGameplaySession());
}

void StickerHandler::OnPointerDown(Shared<TouchEventData> touch) {
  if (GetGameplaySession()->IsBuilderModeActive()) return;
  const Ref<StickerItem> sticker = FindStickerAt(touch->GetCurrentWorldPosition());
  if (!sticker) return;
  MoveSelectionTo(sticker);
  DragSticker(sticker, touch);
}

void StickerHandler::OnDrag(Shared<TouchEventData> touch) {
  if (!_finger.Has(touch)) return;
  const Ref<Transform> place = _draggedSticker->GetTransform();
  // Only x and y follow the finger; z stays, and with it the sticker's depth.
  place->SetPosition({Vector2(touch->GetCurrentWorldPosition()) + _dragOffset, place->GetPosition().z});
}

/// One that is dropped beside the garment is thrown away. But a finger that never moved has only tapped slowly.
void StickerHandler::OnPointerUp(Shared<TouchEventData> touch) {
  if (!_finger.Has(touch)) return;
  const Ref<DrawableItemGroup> group = GetTargetDrawableItemGroup();
  // With no garment there is nothing to miss, so the sticker counts as laid.
  if (!group || _draggedSticker->OverlapsAnyDrawableItem(group->GetDrawableItems())) return PlaySound(_layingSfx);
  if (!touch->IsDragging()) return _draggedSticker->ReturnToFirstPlace();
  PlaySound(_throwingAwaySfx);
  DespawnSticker(_draggedSticker);
}

void StickerHandler::PlaySound(Ref<AudioEventData> sound) {
  if (sound) AudioManager::PlayOneShot(sound);
}

Ref<StickerItem> StickerHandler::FindStickerAt(Vector3 position) const {
  const auto distanceTo = [&](Ref<StickerItem> sticker) {
    return distance(Vector2(sticker->GetTransform()->GetPosition()), Vector2(position));
  };
  Ref<StickerItem> closest;
  for (Ref<StickerItem> sticker : _stickers.Backwards()) {
    if (!sticker->IsPositionInsideSticker(position)) continue;
    // Among stickers under the finger, the nearest middle wins. At equal distance the one added
    // last stays, as the walk begins with it.
    if (!closest || distanceTo(sticker) < distanceTo(closest)) closest = sticker;
  }
  return closest;
}

void StickerHandler::LateUpdate() {
  // The sticker or the garment may have moved during the frame, so the masks are brought up to
  // date after that.
  for (Ref<StickerItem> sticker : _stickers) sticker->UpdateMask(GetTargetDrawableItemGroup());
}

REGISTER(StickerHandler)

}  // namespace Corvane::World
