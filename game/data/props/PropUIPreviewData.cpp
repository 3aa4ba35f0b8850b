/*
 * Gets the outline texture by way of its sprite, and registers the preview types.
 */
#include "game/data/props/PropUIPreviewData.h"

#include "engine/graphics/Sprite.h"

namespace Corvane::World {

// Defined here because the call needs the full Sprite class, which the header only declares.
Ref<Texture> PropUIPreviewData::GetSdfTexture() const { return _outlineSdfTexture->GetTexture(); }

REGISTER(SpriteWithTransform)
REGISTER(PropUIPreviewData)

}  // namespace Corvane::World
