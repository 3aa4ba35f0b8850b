/*
 * Keeps a picture and hands it to the renderer both when it is set and on creation, so that one
 * stored in the field shows too.
 */
#include "game/util/RendererTextureHelper.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"

namespace Corvane::World {

void RendererTextureHelper::SetMainTexture(Ref<Texture> texture) {
  _mainTexture = texture;
  PassMainTextureToRenderer();
}

void RendererTextureHelper::PassMainTextureToRenderer() {
  if (!_mainTexture) return;

  const Ref<Renderer> renderer = RequireComponent<Renderer>();
  // The block is fetched, changed and written back whole, so the renderer's other properties
  // survive.
  PropertyBlock block = renderer->GetPropertyBlock();
  block.SetTexture(BaseProperties::MainTexture, _mainTexture);
  renderer->SetPropertyBlock(std::move(block));
}

REGISTER(RendererTextureHelper)

}  // namespace Corvane::World
