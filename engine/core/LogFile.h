#pragma once

#include <filesystem>
#include <string>

namespace Engine {

/// Takes the whole log of a run that nobody watches.
class LogFile {
 public:
  /// From now on what tells of nothing wrong is only written here, after what the file has already.
  static void Open(const std::filesystem::path& path);
  /// False without a file, or when the disk doesn't take it.
  static bool Write(const std::string& message);
};

}  // namespace Engine
