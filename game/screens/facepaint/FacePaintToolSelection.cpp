/*
 * Turns an item's definition into a selection that is ready for use: copies its settings, loads
 * its two pictures and sizes the sticker. The sticker's picture has to be loaded before the size
 * is worked out, since the width follows from its aspect.
 */
#include "game/screens/facepaint/FacePaintToolSelection.h"

#include "engine/graphics/Texture.h"
#include "game/platform/assets/AssetLoaderExtensions.h"

namespace Corvane::World {

Shared<FacePaintToolSelection> FacePaintToolSelection::FromDefinition(Ref<FacePaintItemDefinition> definition,
                                                                      Shared<AssetLoader> assetLoader) {
  const auto load = [&](const AssetReference& reference) {
    return AssetLoaderExtensions::LoadSafe<Texture>(assetLoader, reference);
  };
  const auto selection = MakeShared<FacePaintToolSelection>();
  selection->SourceDefinition = definition;
  selection->ToolType = definition->GetToolType();
  selection->Color = definition->GetColor();
  selection->BrushSize = definition->GetBrushSize();
  selection->Spacing = definition->GetSpacing();
  selection->RevealTexture = load(definition->GetRevealTextureReference());
  selection->StickerTexture = load(definition->GetStickerTextureReference());
  selection->StickerWorldSize = ResolveStickerWorldSize(selection->StickerTexture, definition->GetStickerHeight());
  return selection;
}

Vector2 FacePaintToolSelection::ResolveStickerWorldSize(Ref<Texture> texture, float height) {
  constexpr float smallestHeight = 0.001f;
  // Zero and negative heights become 0.001, so the size stays above nothing.
  height = std::max(height, smallestHeight);
  // The cast keeps the fraction: a picture of 256 by 512 has the aspect 0.5, and at height 2 gives
  // a size of 1 by 2.
  const float aspect = texture ? static_cast<float>(texture->GetWidth()) / texture->GetHeight() : 1;
  return {height * aspect, height};
}

}  // namespace Corvane::World
