/*
 * Drives the renderer that draws a prop's outline: its visibility, colour and sorting order, and
 * once at creation a size factor for its shader. Every method finds the renderer through
 * GetOutlineRenderer.
 */
#include "game/Gameplay/rendering/PropOutlineMaterialSetter.h"

#include "engine/graphics/SpriteRenderer.h"

namespace Corvane::World {

void PropOutlineMaterialSetter::Created() {
  static const PropertyId invSpriteSize("_InvSpriteSize");
  // The block is read, changed and written back, so that values already set on the renderer
  // survive.
  PropertyBlock block = GetOutlineRenderer()->GetPropertyBlock();
  block.SetFloat(invSpriteSize, _inverseSpriteRelSize);
  GetOutlineRenderer()->SetPropertyBlock(std::move(block));
}

Ref<Renderer> PropOutlineMaterialSetter::GetOutlineRenderer() const {
  return _outlineRenderer ? _outlineRenderer : RequireComponent<Renderer>();
}

void PropOutlineMaterialSetter::SetSortingOrder(int order) {
  if (GetOutlineRenderer()->IsEnabled()) GetOutlineRenderer()->SetSortingOrder(order);
}

void PropOutlineMaterialSetter::SetOutlineEnabled(bool isEnabled) { GetOutlineRenderer()->SetEnabled(isEnabled); }

void PropOutlineMaterialSetter::SetOutlineColor(Color color) {
  // Colour needs a SpriteRenderer, though the other methods take any Renderer.
  GetOutlineRenderer().Cast<SpriteRenderer>()->SetColor(color);
}

REGISTER(PropOutlineMaterialSetter)

}  // namespace Corvane::World
