/*
 * Feeds a renderer's property block with two pictures and a fade value that follows the daylight.
 * SetupTextures puts in the pictures on creation and when the sprites change, and SetSwapValue
 * then moves only the fade. Both read the block, change it and write it back, so that neither
 * wipes what the other has set.
 */
#include "game/Gameplay/lighting/TextureSwapHandlers.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"

namespace Corvane::World {

Ref<Texture> TextureSwapHandlerBase::GetTextureB() const { return _spriteB ? _spriteB->GetTexture() : _textureB; }

void TextureSwapHandlerBase::SetSwapValue(float value) {
  PropertyBlock block = _renderer->GetPropertyBlock();
  // Inverted, a light of 0.25 gives 0.75, so that B prevails towards night.
  block.SetFloat(SwapShaderConstants::FadeSwapId, Clamp01(_inverted ? 1 - value : value));
  _renderer->SetPropertyBlock(std::move(block));
}

void TextureSwapHandlerBase::SetupTextures() {
  if (!_renderer) return;

  PropertyBlock block = _renderer->GetPropertyBlock();
  if (GetTextureA()) block.SetTexture(SwapShaderConstants::MainTextureId, GetTextureA());
  if (_spriteB) {
    block.SetSprite(SwapShaderConstants::SecondaryTextureId, _spriteB);
  } else if (_textureB) {
    block.SetTexture(SwapShaderConstants::SecondaryTextureId, _textureB);
  }
  _renderer->SetPropertyBlock(std::move(block));
}

Ref<SpriteRenderer> SpriteSwapHandler::GetSpriteRenderer() const { return _renderer.As<SpriteRenderer>(); }

Ref<Texture> SpriteSwapHandler::GetTextureA() const {
  const Ref<Sprite> sprite = GetSpriteRenderer()->GetSprite();
  return sprite ? sprite->GetTexture() : nullptr;
}

void SpriteSwapHandler::SetSprites(Ref<Sprite> spriteA, Ref<Sprite> spriteB) {
  if (!_renderer) return;

  // Must come before SetupTextures, which reads picture A back from the renderer's sprite.
  if (spriteA) GetSpriteRenderer()->SetSprite(spriteA);
  if (spriteB) _spriteB = spriteB;
  SetupTextures();
}

REGISTER(TextureSwapHandlerBase)
REGISTER(MainTextureSwapHandler)
REGISTER(SpriteSwapHandler)

}  // namespace Corvane::World
