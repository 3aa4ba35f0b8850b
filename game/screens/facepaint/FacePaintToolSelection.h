#pragma once

#include "game/screens/facepaint/FacePaintCatalog.h"

namespace Engine {
class Texture;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

/// An item of the panel with its pictures loaded.
struct FacePaintToolSelection {
  Ref<FacePaintItemDefinition> SourceDefinition;
  FacePaintToolType ToolType = FacePaintToolType::Brush;
  Engine::Color Color;
  Vector2 BrushSize;  // in pixels of the paint
  float Spacing = 0;
  Ref<Texture> RevealTexture;   // none: the tool's own
  Ref<Texture> StickerTexture;  // none for what is no sticker
  Vector2 StickerWorldSize;

  static Shared<FacePaintToolSelection> FromDefinition(Ref<FacePaintItemDefinition> definition,
                                                       Shared<AssetLoader> assetLoader);
  /// As wide as the picture's aspect wants it; without a picture as wide as high.
  static Vector2 ResolveStickerWorldSize(Ref<Texture> texture, float height);
};

}  // namespace Corvane::World
