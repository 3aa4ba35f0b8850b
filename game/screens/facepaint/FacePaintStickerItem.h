#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Renderer;
class SpriteRenderer;
class Texture;
}  // namespace Engine

namespace Corvane::World {

class WorldButton;

/// A sticker that lies loose on a face, with a cross of arrows and a button that takes it away. Its picture is a square
/// of one unit, scaled to its size, and shows only where it can be baked in.
class FacePaintStickerItem : public Component {
 public:
  Event<Ref<FacePaintStickerItem>> OnDeleteButtonClicked;

  void Initialize(Ref<Texture> texture, Vector2 worldSize, int sortingOrder);
  bool IsPositionInsideSticker(Vector2 position) const;
  /// The matrix leads from its own space to the mask's, from (0, 0) to (1, 1).
  void UpdateMask(Ref<Texture> maskTexture, const Matrix4& localToMaskUvMatrix);

  Ref<Texture> GetStickerTexture() const { return _stickerTexture; }

 private:
  void PlaceControls(Vector2 size);

  Ref<Renderer> _stickerRenderer;
  Ref<Transform> _selectionControls;  // drawn unscaled
  Ref<SpriteRenderer> _moveAxisXSpriteRenderer;
  Ref<SpriteRenderer> _moveAxisYSpriteRenderer;
  float _selectionOutlineSize = 0.4f;  // the width of an arrow
  Vector2 _selectionOutlinePadding;    // by how much the arrows are longer than the sticker
  Ref<WorldButton> _deleteButton;
  Vector2 _deleteButtonOffset;  // from the upper right corner

  Ref<Texture> _stickerTexture;
  Connection _deleteClicked;

  FIELDS(Component, _stickerRenderer, _selectionControls, _moveAxisXSpriteRenderer, _moveAxisYSpriteRenderer,
         _selectionOutlineSize, _selectionOutlinePadding, _deleteButton, _deleteButtonOffset)
};

}  // namespace Corvane::World
