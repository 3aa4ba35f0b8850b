/*
 * Shows a sticker's picture at the wanted size and stretches two arrow sprites along the outline
 * that comes back.
 */
#include "game/screens/facepaint/FacePaintStickerItem.h"

#include "engine/graphics/SpriteRenderer.h"

namespace Corvane::World {

void FacePaintStickerItem::Initialize(Ref<Texture> texture, Vector2 worldSize, int sortingOrder) {
  constexpr float smallestSize = 0.001f;
  // The limit works on each side alone: (0, 2) becomes (0.001, 2).
  const Vector2 outline = Show(texture, glm::max(worldSize, Vector2(smallestSize)));
  GetStickerRenderer()->SetSortingOrder(sortingOrder);
  _moveAxisXSpriteRenderer->SetSize({outline.x, _selectionOutlineSize});
  _moveAxisYSpriteRenderer->SetSize({_selectionOutlineSize, outline.y});
}

REGISTER(FacePaintStickerItem)

}  // namespace Corvane::World
