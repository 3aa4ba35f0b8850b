#pragma once

#include <string>
#include <string_view>

namespace Engine {

/// Opens scenes. A scene is a template of the content, named by its path: "start/scene".
class SceneLoader {
 public:
  static bool Has(std::string_view name);

  /// At the beginning of the next frame, all that is not kept across scenes ends and this scene takes its place.
  /// Throws ArgumentError when there is no such scene.
  static void Open(const std::string& name);
};

}  // namespace Engine
