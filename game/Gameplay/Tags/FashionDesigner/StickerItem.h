#pragma once

#include "game/Gameplay/Tags/FashionDesigner/DrawableItemGroup.h"

namespace Engine {
class MeshRenderer;
class PropertyBlock;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class PropComponent;
class RelativeRendererSortOrderComponent;
class TextureDrawTool;
class WorldButton;

/// A sticker that lies loose on a garment, and shows only where that is. Its picture is a square of one unit, scaled to
/// its size; its tool stamps the same picture.
class StickerItem : public Component {
 public:
  Event<Ref<StickerItem>> OnDeleteButtonClicked;

  void Initialize(Ref<PropComponent> prop, float pixelsPerUnit);
  /// To where its template lays it.
  void ReturnToFirstPlace();
  /// Shows the outline and the button that removes it.
  void SetSelected(bool selected);
  void UpdateMask(Ref<DrawableItemGroup> group);
  /// Stamps it into one piece of the group, where it lies.
  void ApplyToDrawableItem(Ref<DrawableItem> item, Ref<DrawableItemGroup> group);
  void Despawn(Ref<PropComponent> prop);

  bool IsPositionInsideSticker(Vector3 position) const;
  bool OverlapsAnyDrawableItem(const ReadOnlyList<Ref<DrawableItem>>& items) const;

 private:
  Vector2 GetPictureSize() const;
  void PlaceControls(Vector2 size);
  void SetMask(PropertyBlock& block, Ref<DrawableItemGroup> group) const;

  Ref<MeshRenderer> _stickerRenderer;
  Vector2 _drawingMultiplier{0.5f, 0.5f};
  Shared<TextureDrawTool> _stickerDrawTool;
  Ref<SceneObject> _selectionControls;
  Ref<SpriteRenderer> _selectionOutlineRenderer;
  Vector2 _minSelectionOutlineSize;
  Vector2 _selectionOutlinePadding;
  Ref<WorldButton> _deleteButton;
  Ref<RelativeRendererSortOrderComponent> _deleteButtonRelativeRendererSortOrderComponent;
  float _deleteButtonYOffset = 0;  // above the outline's upper right corner

  Vector3 _firstPlace;
  Connection _deleteClicked;

  FIELDS(Component, _stickerRenderer, _drawingMultiplier, _stickerDrawTool, _selectionControls,
         _selectionOutlineRenderer, _minSelectionOutlineSize, _selectionOutlinePadding, _deleteButton,
         _deleteButtonRelativeRendererSortOrderComponent, _deleteButtonYOffset)
};

}  // namespace Corvane::World
