#pragma once

#include "engine/core/Task.h"
#include "engine/graphics/Texture.h"

namespace Engine {

class DrawList;

/// A texture that cameras draw into. It starts transparent, and its pixels live on the graphics device alone.
class RenderTexture : public Texture {
 public:
  static Ref<RenderTexture> Create(int width, int height);

  /// At least 1 by 1.
  Vector2Int GetSize() const override;
  /// Wipes it, and draws the list without a camera. The matrix brings what is to fill it between -1 and 1.
  void Repaint(DrawList& list, const Matrix4& worldToTarget);

  /// Draws the list over what is there. Its units are pixels, from the bottom left.
  void Paint(DrawList& list);
  /// Waits until everything is drawn.
  Pixels ReadPixels();
  /// What it shows now, a frame or a few later. Nothing waits for the device, and the texture may end or be painted on
  /// meanwhile. Fails with "GPU readback error.".
  Task<Pixels> ReadPixelsAsync();

  GpuTexture& GetOnDevice() override;

  FIELDS(Texture)
};

}  // namespace Engine
