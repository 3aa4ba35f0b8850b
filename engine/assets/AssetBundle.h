#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/assets/AssetRequest.h"
#include "engine/core/Shared.h"

namespace Engine {

class Asset;
class BundleFile;

/// A hold on an open file of assets. Whoever opens it opens the bundles it depends on too (AssetCatalog), and closes
/// it. Several holds on one bundle share its assets.
class AssetBundle : public SharedObject {
 public:
  /// None when there is no such file, or when it is damaged, which is written to the log.
  static Shared<AssetBundle> Open(const std::filesystem::path& path);
  static AssetRequest<Shared<AssetBundle>> OpenAsync(const std::filesystem::path& path);

  explicit AssetBundle(std::shared_ptr<const BundleFile> file);

  const std::string& GetName() const { return _name; }

  /// The same object every time. None when the bundle doesn't hold it, or is closed.
  Ref<Asset> LoadAsset(std::string_view guid);
  /// Reads on the pool.
  AssetRequest<Ref<Asset>> LoadAssetAsync(std::string_view guid);

  /// The end of the last hold ends all assets that came from the bundle.
  void Close();

 private:
  std::string FindPath(std::string_view guid) const;

  std::string _name;
  bool _isOpen = true;
};

}  // namespace Engine
