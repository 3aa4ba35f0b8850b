#pragma once

#include <filesystem>

#include "engine/assets/AssetCatalog.h"
#include "engine/device/Paths.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Where the asset manager looks when it is told nothing else.
class AssetManagerUtil {
 public:
  static std::filesystem::path GetDefaultAssetBundlesPath() { return Paths::GetShipped() / BakedFolders::Bundles; }
  static std::filesystem::path GetDefaultDlcBundlesPath() { return Paths::GetPersistent() / "DLC" / "android"; }
  static std::filesystem::path GetDefaultCatalogPath() { return "Assets/Resources/AssetCatalog.asset"; }
};

}  // namespace Corvane::Enterprise
