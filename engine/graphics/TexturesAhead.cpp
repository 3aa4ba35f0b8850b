#include "engine/graphics/TexturesAhead.h"

#include "engine/assets/AssetStore.h"
#include "engine/core/Frame.h"
#include "engine/graphics/Texture.h"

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

void TexturesAhead::BringOf(const std::string& asset) {
  for (const Ref<Asset>& needed : AssetStore::Get().ListNeeded(asset)) {
    const Ref<Texture> texture = needed.As<Texture>();
    if (texture && !texture->GetPage()) texturesToBring.push_back(texture);
  }
}

FRAME_STEP(EndOfFrame, &BringNextTexture)
ON_RESET(Assets, [] { texturesToBring.clear(); })

}  // namespace Engine
