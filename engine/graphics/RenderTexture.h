#pragma once

#include "engine/core/Task.h"
#include "engine/graphics/Texture.h"

namespace Engine {

class DrawList;
class KeptPicture;
struct Shot;

/// A texture that cameras draw into. It starts transparent, and its pixels live on the graphics device alone.
class RenderTexture : public Texture {
 public:
  RenderTexture();
  ~RenderTexture() override;
  static Ref<RenderTexture> Create(int width, int height);

  /// At least 1 by 1.
  Vector2Int GetSize() const override;
  /// Wipes it, and draws the list without a camera. The matrix brings what is to fill it between -1 and 1. What comes
  /// out as before isn't drawn again.
  void Repaint(DrawList& list, const Matrix4& worldToTarget);

  /// Draws the list over what is there. Its units are pixels, from the bottom left.
  void Paint(DrawList& list);
  /// Waits until everything is drawn.
  Pixels ReadPixels();
  /// What it shows now, a frame or a few later. Nothing waits for the device, and the texture may end or be painted on
  /// meanwhile. Fails with "GPU readback error.".
  Task<Pixels> ReadPixelsAsync();

  GpuTexture& GetOnDevice() override;
  /// For the engine: what a camera draws. Empties its list.
  void Draw(Shot& shot);

 private:
  std::unique_ptr<KeptPicture> _kept;

  FIELDS(Texture)
};

}  // namespace Engine
