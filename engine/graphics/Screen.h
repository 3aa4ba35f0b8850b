#pragma once

#include <filesystem>

#include "engine/graphics/Pixels.h"

namespace Engine {

class GpuTexture;

/// What all cameras show together. With a window it is drawn in every frame, where it has changed; headless only when
/// it is captured.
class Screen {
 public:
  /// Lets the cameras draw the scene as it is now. The picture is opaque and has the window's size.
  static Pixels Capture();
  /// Captures into a PNG file.
  static void SavePicture(const std::filesystem::path& file);

  /// Lets the cameras draw all anew, and waits until the picture is finished.
  static void DrawNow();
  /// As each frame does: draws only what has changed, and nothing yet while many textures are on their way.
  static void DrawChanges();
  /// Whether some frames in a row, every second, are also drawn whole and compared. The log hears of a difference.
  /// Works headless too.
  static void SetIsChecked(bool isChecked);
  /// Of the picture that was drawn last.
  static int GetDrawCallCount();

  /// For the engine: where the cameras without a target texture draw.
  static GpuTexture& GetTarget();
};

}  // namespace Engine
