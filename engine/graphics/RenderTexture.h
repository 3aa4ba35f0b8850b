#pragma once

#include "engine/graphics/Texture.h"

namespace Engine {

/// A texture that cameras draw into. It starts transparent, and its pixels live on the graphics device alone.
class RenderTexture : public Texture {
 public:
  static Ref<RenderTexture> Create(int width, int height);

  /// At least 1 by 1.
  Vector2Int GetSize() const override;
  /// Waits until everything is drawn.
  Pixels ReadPixels();

  GpuTexture& GetOnDevice() override;

  FIELDS(Texture)
};

}  // namespace Engine
