#pragma once

#include <filesystem>
#include <string>

#include "engine/core/List.h"
#include "engine/core/Shared.h"

namespace Native {

/// The store at work on one pack.
class AssetPackDownload {
 public:
  bool IsDone() const { return _isDone; }
  bool HasFailed() const { return _hasFailed; }
  float GetProgress() const { return _isDone && !_hasFailed ? 1 : 0; }

  /// Unless it is done, nothing will be installed.
  void Cancel() { _isCancelled = true; }

 private:
  friend class AssetPacks;

  bool _isDone = false;
  bool _hasFailed = false;
  bool _isCancelled = false;
};

/// The store's delivery of asset packs. On the desktop the store is the folder in which the bake leaves the packs, and
/// a pack is installed by copying it.
class AssetPacks {
 public:
  /// The folder of an installed pack; else empty.
  static std::filesystem::path GetPath(const std::string& pack);
  static Engine::List<std::string> GetInstalled();
  static Engine::Shared<AssetPackDownload> Download(const std::string& pack);
  static void Remove(const std::string& pack);
};

}  // namespace Native
