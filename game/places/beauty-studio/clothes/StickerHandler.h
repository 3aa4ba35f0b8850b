#pragma once

#include "game/Gameplay/touch/FingerClaim.h"
#include "game/places/beauty-studio/clothes/FashionEditorBaseHandler.h"

namespace Corvane::World {

class AudioEventData;
class StickerItem;

/// Lets a finger move loose stickers over the garment, until they are baked into its paint.
class StickerHandler : public FashionEditorBaseHandler {
 public:
  const ReadOnlyList<Ref<StickerItem>>& GetStickers() const { return _stickers; }
  /// From the finger to the middle of what it drags.
  Vector2 GetDragOffset() const { return _dragOffset; }

  /// Throws ArgumentError for none, and for one that it has.
  void AddSticker(Ref<StickerItem> sticker);
  void MoveSelectionTo(Ref<StickerItem> sticker);
  /// Throws ArgumentError for one that it doesn't have.
  void RemoveSticker(Ref<StickerItem> sticker);
  void DespawnSticker(Ref<StickerItem> sticker);
  void DespawnAllStickers();
  /// Paints each into the garment where it lies.
  void ApplyAllStickers();

  /// Also for a finger that began elsewhere. Ignored while another drags.
  void DragSticker(Ref<StickerItem> sticker, Shared<TouchEventData> touch);

  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void LateUpdate() override;

 private:
  Ref<StickerItem> FindStickerAt(Vector3 position) const;
  static void PlaySound(Ref<AudioEventData> sound);

  Vector2 _dragOffset;
  Ref<AudioEventData> _comingSfx;
  Ref<AudioEventData> _layingSfx;
  Ref<AudioEventData> _throwingAwaySfx;

  List<Ref<StickerItem>> _stickers;
  Ref<StickerItem> _draggedSticker;
  Ref<StickerItem> _selectedSticker;
  FingerClaim _finger{this};

  FIELDS(FashionEditorBaseHandler, _dragOffset, _comingSfx, _layingSfx, _throwingAwaySfx)
};

}  // namespace Corvane::World
