#pragma once

#include <filesystem>

namespace Engine {

/// The two folders that the program knows. Set them at the start, before another thread asks.
class Paths {
 public:
  /// What came with the program and is only read: the baked content. By default `content` beside the program's folder.
  static std::filesystem::path GetShipped();
  static void SetShipped(const std::filesystem::path& folder);

  /// Everything that outlasts a run. By default `$XDG_DATA_HOME/klwworld`, else `~/.local/share/klwworld`.
  /// One program at a time has it.
  static std::filesystem::path GetPersistent();
  static void SetPersistent(const std::filesystem::path& folder);
};

}  // namespace Engine
