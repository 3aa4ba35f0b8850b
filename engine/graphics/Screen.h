#pragma once

#include <filesystem>

#include "engine/graphics/Pixels.h"

namespace Engine {

class GpuTexture;

/// What all cameras show together. With a window it is drawn every frame; headless only when it is captured.
class Screen {
 public:
  /// Lets the cameras draw the scene as it is now. The picture is opaque and has the window's size.
  static Pixels Capture();
  /// Captures into a PNG file.
  static void SavePicture(const std::filesystem::path& file);

  /// Lets the cameras draw, and waits until the picture is finished.
  static void DrawNow();
  /// Of the picture that was drawn last.
  static int GetDrawCallCount();

  /// For the engine: where the cameras without a target texture draw. None is the window.
  static GpuTexture* GetTarget();
};

}  // namespace Engine
