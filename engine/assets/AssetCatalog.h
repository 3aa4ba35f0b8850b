#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Enum.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"

namespace Engine {

ENUM(DlcBuildType, Debug, Production, Release);

/// Where the bake leaves its files, below the shipped folder.
struct BakedFolders {
  static constexpr const char* Bundles = "Bundles/android";
  static constexpr const char* Server = "Server";          // what goes to the content server, as it must lie there
  static constexpr const char* StorePacks = "StorePacks";  // what goes to the store: a folder for each pack
  static constexpr const char* Videos = "VideoClips";
};

/// Each downloadable file is a pack of its own in the store, named by its content.
inline std::string DefaultPackNameResolverPAD(const std::string& hash) { return "p" + hash; }

struct DependenciesV2 {
  uint32_t _crc = 0;
  std::string _hash;
  List<std::string> _dependencies;  // direct or not; may name the bundle itself
};

struct DlcDetails {
  std::string _url;  // always empty
  int _size = 0;     // of the file, in bytes
  std::string _hash;
};

struct DlcReferenceDetails {
  List<std::string> _dependentBundles;
};

/// What the bake knows of a file that it made.
struct BundleDetails {
  uint32_t Crc = 0;
  std::string Hash;
};

/// Where the bake puts a downloadable file.
struct DlcBundlePlace {
  std::string Path;
  std::string StorageKey;
  int Size = 0;
};

/// The index of all baked content: which bundle holds an asset, what a bundle needs, and what is downloaded.
/// A query that must know its argument throws InvalidOperationError for an unknown one.
class AssetCatalog {
 public:
  /// The built-in name of the one that the bake writes.
  static constexpr std::string_view DefaultName = "AssetCatalog";

  /// None when there is no such catalog, or when it is damaged, which is written to the log.
  static Shared<AssetCatalog> LoadBuiltIn(std::string_view name);
  /// Throws JsonError.
  static Shared<AssetCatalog> Deserialize(std::string_view text);
  std::string Serialize() const;

  /// The GUID of the asset or DLC reference that content names so.
  std::string_view GetGuidForPath(std::string_view path) const;
  bool HasAsset(std::string_view assetGuid) const { return _assetToBundleMap.ContainsKey(assetGuid); }

  std::string GetBundleForAsset(std::string_view assetGuid) const;
  /// The stored list itself; empty for an unknown bundle.
  List<std::string> GetAllDependencies(const std::string& bundle) const;
  List<std::string> GetDirectDependencies(const std::string& bundle) const { return GetAllDependencies(bundle); }
  std::string GetAssetBundleHash(const std::string& bundle) const;
  /// 0 for an unknown bundle.
  uint32_t GetAssetBundleCrc(const std::string& bundle) const;
  List<std::string> GetAllAssetBundles() const { return _bundleToBundleDependenciesMap.Keys(); }
  List<std::string> GetAllAssetBundlesWithVariant() const { return {}; }

  bool IsDlcBundle(const std::string& bundle) const { return _dlcBundleToDlcDetailsMap.ContainsKey(bundle); }
  DlcDetails GetDlcBundleDetails(const std::string& bundle) const;
  List<std::string> GetDlcBundlesForDlcReference(std::string_view dlcGuid, bool shouldThrowOnMiss) const;
  /// Those dependencies of a DLC bundle that are downloaded too.
  List<std::string> GetAllDlcDependencies(const std::string& dlcBundle) const;
  List<std::string> GetAllDlcAssetBundles() const { return _dlcBundleToDlcDetailsMap.Keys(); }

  // The bake fills it, in this order.
  void SetResults(const OrderedMap<std::string, BundleDetails>& results,
                  const OrderedMap<std::string, std::string>& assetToBundle);
  void SetCustomDependencies(const OrderedMap<std::string, List<std::string>>& bundleToDependencies);
  void SetCustomDlcFilesToBundleDetails(const OrderedMap<std::string, BundleDetails>& files);
  void SetDlcReferenceToBundleMap(const OrderedMap<std::string, List<std::string>>& dlcGuidToBundles);
  void SetDlcBundleDetails(const OrderedMap<std::string, DlcBundlePlace>& places);
  /// For an asset whose GUID doesn't come from its path.
  void SetFixedGuid(const std::string& path, const std::string& guid) { _fixedGuids.Set(path, guid); }

  std::string _dlcStorageKey;  // this build's folder on the content server
  DlcBuildType _dlcBuildType = DlcBuildType::Debug;
  bool _usePlayStoreAssetDelivery = false;

 private:
  // The views are canonical.
  OrderedMap<std::string, DependenciesV2> _bundleToBundleDependenciesMap;
  OrderedMap<std::string_view, std::string_view> _assetToBundleMap;
  OrderedMap<std::string_view, DlcReferenceDetails> _dlcReferenceToBundleMap;
  OrderedMap<std::string, DlcDetails> _dlcBundleToDlcDetailsMap;
  OrderedMap<std::string, std::string> _fixedGuids;

  OrderedMap<std::string, BundleDetails> _bundleToBundleDetailsMap;  // in the bake only
};

}  // namespace Engine
