#pragma once

#include <cstddef>
#include <string>
#include <thread>

namespace Engine {

/// Facts about what draws. Asking the driver makes the context, and throws when the machine can't draw.
class GraphicsDevice {
 public:
  /// Loads what draws without a window on a thread of its own, for whoever will draw soon. It takes as long as reading
  /// the first screen does.
  static std::jthread LoadAhead();

  static std::string GetName();
  static std::string GetVendor();
  /// Of the interface, as the driver words it.
  static std::string GetVersion();
  static std::string GetType() { return "OpenGLES3"; }
  /// With blanks between them.
  static std::string GetExtensions();

  /// MB; 0 when the driver doesn't tell.
  static int GetMemorySize();
  /// Bytes of all textures that the game has made, without their smaller levels.
  static size_t GetTextureMemory();
  /// Pixels an edge.
  static int GetMaximumTextureSize();
  /// The version of the shading language in tenths: 32 for 3.2.
  static int GetShaderLevel();

  /// Every OpenGL ES 3 can.
  static bool SupportsInstancing() { return true; }
  static bool IsMultiThreaded() { return false; }
};

}  // namespace Engine
