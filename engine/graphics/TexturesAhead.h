#pragma once

#include <string>

namespace Engine {

/// Brings textures to the graphics device before they are first drawn, one a frame, so that the first sparkle of a
/// place doesn't hold up its picture.
class TexturesAhead {
 public:
  /// Those that a loaded asset refers to. While nothing is drawn they wait.
  static void BringOf(const std::string& asset);
};

}  // namespace Engine
