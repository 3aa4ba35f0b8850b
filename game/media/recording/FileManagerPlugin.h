#pragma once

#include <filesystem>

#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The phone's gallery and its sheet for sharing. Both take a copy, and throw when they can't.
class FileManagerPlugin {
 public:
  static void SaveVideo(const std::filesystem::path& path);
  static void ShareVideo(const std::filesystem::path& path);
};

}  // namespace Corvane::World
