#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Engine {

/// A file could not be read or written. The message names the file and the reason.
class FileError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// All bytes of a file. Throws FileError.
std::string ReadFile(const std::filesystem::path& path);

/// All bytes of a file, or none when it is missing or unreadable.
std::optional<std::string> TryReadFile(const std::filesystem::path& path);

/// Replaces a file whole or not at all, and makes the folders above it. Throws FileError.
void WriteFile(const std::filesystem::path& path, std::string_view bytes);

/// Gives a file that can't be used a free name beside it, so that nothing overwrites it; answers that name.
/// Throws FileError.
std::filesystem::path MoveAside(const std::filesystem::path& path);

/// Removes a file, or a folder with all that it holds. What can't be removed doesn't keep the rest: it is left, and
/// FileError names the first of it at the end.
void RemoveAll(const std::filesystem::path& path);

/// A file that is written piece by piece and appears whole or not at all: without Commit the old one stays.
/// Every operation throws FileError.
class PendingFile {
 public:
  explicit PendingFile(std::filesystem::path path);
  PendingFile(const PendingFile&) = delete;
  PendingFile& operator=(const PendingFile&) = delete;
  ~PendingFile();

  /// Removes from a folder what a killed process left half written. None may be under way there.
  static void RemoveLeftovers(const std::filesystem::path& folder);

  void Append(std::string_view bytes);

  /// Waits for the disk; once it returns, the file outlasts a loss of power.
  void Commit();

 private:
  std::filesystem::path _path;
  std::string _temporaryPath;  // empty once committed
  int _descriptor = -1;
};

}  // namespace Engine
