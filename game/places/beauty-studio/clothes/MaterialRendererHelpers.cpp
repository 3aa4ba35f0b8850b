/*
 * Writes textures into the property block of a single renderer, so that the shared material itself
 * stays unchanged. Both helpers do so on creation, and again whenever they are told to commit.
 */
#include "game/places/beauty-studio/clothes/MaterialRendererHelpers.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"

namespace Corvane::World {

void DrawableItemMaterialThumbnailRendererHelper::CommitDataToRenderer() {
  if (!_renderer) return;
  // Starting from the renderer's present block keeps the properties that aren't set here.
  PropertyBlock block = _renderer->GetPropertyBlock();
  block.SetTexture("_MaskTex", _maskTexture);
  block.SetTexture("_OverlayTex", _overlayTexture);
  _renderer->SetPropertyBlock(std::move(block));
}

void TintedSpriteLitMaterialRendererHelper::SetTintTexture(Ref<Texture> texture) {
  _tintTexture = texture;
  CommitDataToRenderer();
}

void TintedSpriteLitMaterialRendererHelper::CommitDataToRenderer() {
  if (!_renderer) return;
  PropertyBlock block = _renderer->GetPropertyBlock();
  block.SetTexture(BaseProperties::MainTexture, _mainTexture);
  block.SetTexture("_TintTex", _tintTexture);
  // Scale comes first, then offset: a ratio of 2 repeats the pattern twice across.
  block.SetVector("_TintTex_ST", {_mainTextureAspectRatio, 1, 0, 0});
  _renderer->SetPropertyBlock(std::move(block));
}

REGISTER(DrawableItemMaterialThumbnailRendererHelper)
REGISTER(TintedSpriteLitMaterialRendererHelper)

}  // namespace Corvane::World
