#pragma once

#include <filesystem>

namespace Engine {

/// Keeps a folder to this program for as long as it lives: a second one would undo what this one saves.
class FolderLock {
 public:
  /// Makes the folder when it is missing. Throws FileError while another lock holds it. Where nothing can be locked, as
  /// on some network disks, it holds nothing.
  explicit FolderLock(const std::filesystem::path& folder);
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;
  ~FolderLock();

 private:
  int _descriptor;
};

}  // namespace Engine
