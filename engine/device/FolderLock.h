#pragma once

#include <chrono>
#include <filesystem>

namespace Engine {

/// Keeps a folder to this program for as long as it lives: a second one would undo what this one saves.
class FolderLock {
 public:
  /// Makes the folder when it is missing. Throws FileError when another lock still holds it after so long. Holds
  /// nothing where nothing can be locked, as on some network disks.
  FolderLock(const std::filesystem::path& folder, std::chrono::milliseconds patience);
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;
  ~FolderLock();

 private:
  int _descriptor;
};

}  // namespace Engine
