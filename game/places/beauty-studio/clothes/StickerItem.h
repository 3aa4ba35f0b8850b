#pragma once

#include "game/Gameplay/painting/LooseSticker.h"
#include "game/places/beauty-studio/clothes/DrawableItemGroup.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class PropComponent;
class RelativeRendererSortOrderComponent;
class TextureDrawTool;

/// One that lies loose on a garment. Its tool stamps the same picture.
class StickerItem : public LooseSticker {
 public:
  void Initialize(Ref<PropComponent> prop, float pixelsPerUnit);
  /// To where its template lays it.
  void ReturnToFirstPlace();
  void UpdateMask(Ref<DrawableItemGroup> group);
  /// Stamps it into one piece of the group, where it lies.
  void ApplyToDrawableItem(Ref<DrawableItem> item, Ref<DrawableItemGroup> group);
  void Despawn(Ref<PropComponent> prop);

  bool OverlapsAnyDrawableItem(const ReadOnlyList<Ref<DrawableItem>>& items) const;

 private:
  Matrix4 GetLocalToMask(Ref<DrawableItemGroup> group) const;

  Vector2 _drawingMultiplier{0.5f, 0.5f};
  Shared<TextureDrawTool> _stickerDrawTool;
  Ref<SpriteRenderer> _selectionOutlineRenderer;
  Ref<RelativeRendererSortOrderComponent> _deleteButtonRelativeRendererSortOrderComponent;

  Vector3 _firstPlace;

  FIELDS(LooseSticker, _drawingMultiplier, _stickerDrawTool, _selectionOutlineRenderer,
         _deleteButtonRelativeRendererSortOrderComponent)
};

}  // namespace Corvane::World
