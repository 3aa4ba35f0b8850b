#pragma once

#include "game/Gameplay/painting/LooseSticker.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

/// One that lies loose on a face, with a cross of arrows.
class FacePaintStickerItem : public LooseSticker {
 public:
  void Initialize(Ref<Texture> texture, Vector2 worldSize, int sortingOrder);

 private:
  Ref<SpriteRenderer> _moveAxisXSpriteRenderer;
  Ref<SpriteRenderer> _moveAxisYSpriteRenderer;
  float _selectionOutlineSize = 0.4f;  // the width of an arrow

  FIELDS(LooseSticker, _moveAxisXSpriteRenderer, _moveAxisYSpriteRenderer, _selectionOutlineSize)
};

}  // namespace Corvane::World
