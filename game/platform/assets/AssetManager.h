#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "engine/assets/AssetBundle.h"
#include "engine/assets/AssetCatalog.h"
#include "engine/assets/AssetReference.h"
#include "engine/assets/AssetType.h"
#include "game/platform/assets/BundleLoadInfo.h"
#include "game/platform/assets/DlcUrlProvider.h"
#include "game/platform/assets/IDlcDownloader.h"

namespace Corvane::Enterprise {

class Preferences;

/// Opens the bundles that assets need, knows who holds what, and closes a bundle when its last holder lets go. It also
/// knows which downloadable content is installed. Game code loads through an AssetLoader. Make it with MakeShared.
class AssetManager : public SharedObject {
 public:
  struct AssetCatalogData {
    Text _path;  // only the name of its file counts
    Shared<AssetCatalog> _catalog;

    std::string ToString() const;
  };

  /// All but the preferences may be left out.
  struct Parameters {
    std::filesystem::path _assetBundlesDirectory;
    AssetCatalogData _assetCatalogData;
    Shared<IDlcDownloader> _dlcDownloader;
    Shared<DlcUrlProviderBase> _dlcUrlProvider;
    Shared<Preferences> _preferences;
  };

  static constexpr const char* PlayerPrefsPrefix = "Corvane.Crateforge.AssetManager.";
  static constexpr const char* ExistingBundlesPrefsKey = "Corvane.Crateforge.AssetManager.ExistingBundles";

  explicit AssetManager(const Parameters& parameters);

  uint64_t GetNewOwnerId() { return _ownerCounter++; }
  Shared<AssetCatalog> GetAssetCatalog() const { return _assetCatalog; }
  /// Once a frame.
  void Update() { _dlcDownloader->Update(); }

  /// None when the asset's bundle doesn't hold it. However often an owner loads an asset, one Unload releases it.
  /// A load that fails holds nothing.
  template <class T>
  Ref<T> Load(const IAssetReference& reference, uint64_t ownerId) {
    return Load(reference, ownerId, AssetType::Of<T>()).template As<T>();
  }
  Ref<Object> Load(const IAssetReference& reference, uint64_t ownerId, AssetType type);
  /// Keeps those of the asset's bundles open that are open now, until the owner has loaded and unloaded it.
  void AddReference(const IAssetReference& reference, uint64_t ownerId);
  void Unload(const IAssetReference& reference, uint64_t ownerId);
  bool IsHeldBy(const IAssetReference& reference, uint64_t ownerId) const;
  /// Whether all bundles that the asset needs are open, so that loading it waits for no file.
  bool IsAtHand(const IAssetReference& reference) const;

  /// All who ask for an asset while it is on its way share one load.
  template <class T>
  Task<Ref<T>> LoadAsync(const IAssetReference& reference, uint64_t ownerId) {
    return WhenLoadedAs<T>(LoadAsync(reference, ownerId, AssetType::Of<T>()));
  }
  Task<Ref<Object>> LoadAsync(const IAssetReference& reference, uint64_t ownerId, AssetType type);
  /// Cancels the shared load for every owner; one that still wants the asset asks again.
  void CancelLoadAsync(const IAssetReference& reference, uint64_t ownerId);
  /// For a load of the asset's whole bundle. Nothing starts one, so it throws InvalidOperationError.
  void CancelLoadAllAsync(const IAssetReference& reference, uint64_t ownerId);
  bool IsLoadingFor(const IAssetReference& reference, uint64_t ownerId) const;

  /// The one instance of the reference's key, by which all tables know it. References are made with it.
  std::string_view GetOrAddAssetReferenceStringRemap(const IAssetReference& reference) const {
    return reference.GetRuntimeKey();
  }
  /// A downloaded bundle's other place is among the shipped ones, and the other way round.
  std::filesystem::path GetAssetBundlePath(const std::string& bundle, bool reverseLookup) const;
  /// The bundles that are open or being opened, by name.
  List<std::string> GetLoadedBundles() const;

  /// True too for what is no DLC reference.
  bool IsDlcReady(const IAssetReference& reference) const;
  /// False when nothing is missing. Makes a tracker when there is none and one is needed.
  bool DownloadDlcAndDependencies(const IAssetReference& reference, Shared<DownloadTracker>& tracker);
  /// In bytes.
  int64_t GetMissingDlcAndDependenciesSize(const IAssetReference& reference) const;
  bool IsCustomDlcFileReady(const std::string& fileName) const;
  bool IsDlcFileOrBundle(const std::string& fileName) const { return _assetCatalog->IsDlcBundle(fileName); }
  bool DownloadCustomDlcFile(const std::string& fileName, Shared<DownloadTracker>& tracker);
  std::filesystem::path GetDlcFilePath(const std::string& fileName) const;
  List<std::string> GetDownloadedDlcFiles() const;
  /// Why a downloadable file can't be used; absent when it can.
  Text FindDlcFault(const std::string& bundle) const;

 private:
  /// An asset's canonical GUID with all bundles that it needs, its own last.
  struct Chain {
    std::string_view Guid;
    std::vector<std::string> Bundles;
  };

  struct AsyncLoad;

  struct AsyncOpen {
    AssetRequest<Shared<AssetBundle>> Request;
    TaskSource<> Done;
  };

  Chain GetChain(const IAssetReference& reference) const;
  Shared<AssetBundle> LoadBundleFromFile(const std::string& bundle);
  InvalidOperationError MakeUnableToLoadError(const std::string& bundle) const;
  static Ref<Object> CastBundleAsset(Ref<Asset> asset, AssetType type);
  void Hold(const Chain& chain, uint64_t ownerId);
  bool Release(const std::string& bundle, std::string_view guid, OwnerId owner);
  void CloseIfUnheld(const std::string& bundle);

  Task<> RunLoad(Shared<AsyncLoad> load);
  Task<> OpenBundleAsync(std::string bundle);
  Task<> RunOpen(std::string bundle);
  void FinishLoad(Shared<AsyncLoad> load, Ref<Asset> asset, std::exception_ptr error);
  void ReleaseAsyncEntries(const Chain& chain, uint64_t ownerId);
  bool IsLoadingFor(std::string_view guid, uint64_t ownerId) const;

  bool DownloadIfMissing(const std::string& bundle, Shared<DownloadTracker>& tracker);
  void RecordInstalled(const std::string& bundle);
  void RemoveInstalled(const std::string& bundle);
  void StoreInstalled(const List<std::string>& bundles);
  void CleanUpOldDlc();

  Shared<AssetCatalog> _assetCatalog;
  std::filesystem::path _assetBundlesDirectory;
  Shared<Preferences> _preferences;
  Shared<IDlcDownloader> _dlcDownloader;
  Shared<DlcUrlProviderBase> _dlcUrlProvider;

  uint64_t _ownerCounter = 1;  // 0 is the start-up's, which never unloads
  bool _quitting = false;
  Connection _quittingNotice;
  std::map<std::string, BundleLoadInfo> _loadedBundles;
  std::map<std::string, AsyncOpen> _asyncLoadingBundles;
  std::map<std::string_view, Shared<AsyncLoad>> _asyncLoadingAssets;
};

}  // namespace Corvane::Enterprise
