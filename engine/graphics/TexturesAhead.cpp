#include "engine/graphics/TexturesAhead.h"

#include "engine/core/Frame.h"
#include "engine/graphics/Sprite.h"

namespace Engine {
namespace {

std::vector<Ref<Texture>> texturesToBring;

void BringNextTexture() {
  const bool isAnythingDrawn = GpuTexture::GetTotalSize() > 0;
  if (!isAnythingDrawn || texturesToBring.empty()) return;

  const Ref<Texture> texture = texturesToBring.back();
  texturesToBring.pop_back();
  if (texture) texture->GetOnDevice();
}

}  // namespace

void TexturesAhead::BringPageOf(Ref<Sprite> sprite) {
  const Ref<Texture> texture = sprite->GetTexture();
  if (texture) texturesToBring.push_back(texture->GetPage() ? texture->GetPage() : texture);
}

FRAME_STEP(EndOfFrame, &BringNextTexture)
ON_RESET(Assets, [] { texturesToBring.clear(); })

}  // namespace Engine
