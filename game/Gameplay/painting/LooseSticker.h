#pragma once

#include "engine/core/Event.h"
#include "engine/graphics/PropertyBlock.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Renderer;
class Texture;
}  // namespace Engine

namespace Corvane::World {

class WorldButton;

/// Base of the pictures that lie loose on what is painted, until they are baked in. Such a picture is a square of one
/// unit, scaled to its size, and shows only where it can be baked in. Around it are controls, with a button that takes
/// it away.
class LooseSticker : public Component {
 public:
  Event<> OnDeleteButtonClicked;

  Ref<Texture> GetPicture() const;
  void SetSelected(bool selected);
  bool IsPositionInsideSticker(Vector2 position) const;
  /// The matrix leads from its own space to the mask's, from (0, 0) to (1, 1).
  void UpdateMask(Ref<Texture> mask, const Matrix4& localToMask);

 protected:
  LooseSticker() = default;

  /// Answers the size of the outline around it.
  Vector2 Show(Ref<Texture> picture, Vector2 size);
  Ref<Renderer> GetStickerRenderer() const { return _stickerRenderer; }
  static void SetMask(PropertyBlock& block, Ref<Texture> mask, const Matrix4& localToMask);

 private:
  Ref<Renderer> _stickerRenderer;
  Ref<Transform> _selectionControls;  // drawn unscaled
  Vector2 _minSelectionOutlineSize;
  Vector2 _selectionOutlinePadding;  // by how much the outline is larger than the sticker
  Ref<WorldButton> _deleteButton;
  Vector2 _deleteButtonOffset;  // from the outline's upper right corner

  Connection _deleteClicked;

  FIELDS(Component, _stickerRenderer, _selectionControls, _minSelectionOutlineSize, _selectionOutlinePadding,
         _deleteButton, _deleteButtonOffset)
};

}  // namespace Corvane::World
