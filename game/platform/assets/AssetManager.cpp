/*
 * Opens bundles synchronously and keeps the books on who holds them. Load opens the chain from
 * GetChain, dependencies first, reads the asset and enters the owner through Hold; Unload takes
 * that entry out through Release, and CloseIfUnheld closes a bundle that has no entries left. The
 * asynchronous side shares these records, so a bundle may have a record before it is open, and one
 * being opened is not closed here. The constructor settles the catalog, the directories and the
 * downloader, and then clears out stale downloads.
 */
#include "game/platform/assets/AssetManager.h"

#include <algorithm>

#include "engine/assets/Asset.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/device/Application.h"
#include "game/platform/assets/AssetManagerUtil.h"
#include "game/platform/assets/DlcDownloaderCdn.h"
#include "game/platform/assets/DlcDownloaderPad.h"

namespace Corvane::Enterprise {

namespace {

Shared<AssetCatalog> LoadAssetCatalog(const AssetManager::AssetCatalogData& data) {
  // A catalog that is passed in wins over a path, and is taken as it is, without the check for
  // bundles below.
  if (data._catalog) return data._catalog;

  const std::filesystem::path path = data._path ? *data._path : AssetManagerUtil::GetDefaultCatalogPath().string();
  // Only the stem is used: "some/dir/Main.bin" asks for the built-in catalog "Main".
  const std::string name = path.stem().string();
  // The default catalog has been read already, for the built-in assets.
  const Shared<AssetCatalog> catalog =
      name == AssetCatalog::DefaultName ? Assets::GetCatalog() : AssetCatalog::LoadBuiltIn(name);
  if (!catalog || catalog->GetAllAssetBundles().IsEmpty())
    throw InvalidOperationError(Format("AssetCatalog failed to load. Parameters: {0}.", data));
  return catalog;
}

/// A build for the store that is handed out past the store carries a mark, and asks the content server.
Shared<IDlcDownloader> ChooseDlcDownloader(const Shared<AssetCatalog>& catalog) {
  if (catalog->_usePlayStoreAssetDelivery && !std::filesystem::exists(Paths::GetShipped() / "__padhax__")) {
    return MakeShared<DlcDownloaderPad>(catalog);
  }
  return MakeShared<DlcDownloaderCdn>();
}

}  // namespace

std::string AssetManager::AssetCatalogData::ToString() const {
  return Format("Path: '{0}', Catalog: {1}", _path, _catalog ? AssetCatalog::DefaultName : "");
}

AssetManager::AssetManager(const Parameters& parameters)
    : _assetCatalog(LoadAssetCatalog(parameters._assetCatalogData)),
      _assetBundlesDirectory(parameters._assetBundlesDirectory),
      _preferences(parameters._preferences),
      _dlcDownloader(parameters._dlcDownloader),
      _dlcUrlProvider(parameters._dlcUrlProvider) {
  if (_assetBundlesDirectory.empty()) _assetBundlesDirectory = AssetManagerUtil::GetDefaultAssetBundlesPath();
  if (!_dlcUrlProvider) _dlcUrlProvider = MakeShared<DlcUrlProviderCdnDefault>();
  if (!_dlcDownloader) _dlcDownloader = ChooseDlcDownloader(_assetCatalog);
  if (!_preferences) {
    throw InvalidOperationError(
        "If using Enterprise library, always pass custom preferences in. Otherwise clearing preferences will clear "
        "DLC state and some ad libraries do this randomly.");
  }

  // Needs the catalog, the downloader and the preferences, so it must stay below the lines that
  // fill them in.
  CleanUpOldDlc();
  _quittingNotice = Application::OnQuitting.Add([this] { _quitting = true; });
}

Ref<Object> AssetManager::Load(const IAssetReference& reference, uint64_t ownerId, AssetType type) {
  const Chain chain = GetChain(reference);
  try {
    Shared<AssetBundle> own;
    for (const std::string& name : chain.Bundles) {
      Shared<AssetBundle>& bundle = _loadedBundles[name].Bundle;
      // Kept in the record at once, so that the next bundle or load finds it open. If a later step
      // fails, the catch below closes it again unless someone else holds it.
      if (!bundle) bundle = LoadBundleFromFile(name);
      // After the loop this is the asset's own bundle, because the chain ends with it.
      own = bundle;
    }

    const Ref<Asset> asset = own->LoadAsset(chain.Guid);
    // None is not a failure: the owner still gets its hold on the chain and has to unload it.
    const Ref<Object> result = asset ? CastBundleAsset(asset, type) : nullptr;
    Hold(chain, ownerId);
    return result;
  } catch (...) {
    // With bundles A, B and C, if B can't be opened, A is closed, B's empty record is dropped and
    // C has none yet. Those with other holders stay open.
    for (const std::string& name : chain.Bundles) CloseIfUnheld(name);
    throw;
  }
}

void AssetManager::AddReference(const IAssetReference& reference, uint64_t ownerId) {
  const Chain chain = GetChain(reference);
  for (const std::string& name : chain.Bundles) {
    const auto record = _loadedBundles.find(name);
    // A bundle without a record is passed over, since an entry made here would list a bundle that
    // nobody has opened.
    if (record == _loadedBundles.end()) continue;
    record->second.ReferenceToOwnersMap[chain.Guid].push_back({ownerId, OwnerType::AddReference});
  }
}

void AssetManager::Unload(const IAssetReference& reference, uint64_t ownerId) {
  // At shutdown owners may give back in any order, so neither the books nor the bundles are
  // touched any more.
  if (_quitting) return;

  const Chain chain = GetChain(reference);
  for (const std::string& name : chain.Bundles) {
    if (Release(name, chain.Guid, {ownerId, OwnerType::Sync})) continue;

    const auto record = _loadedBundles.find(name);
    // Tells three cases apart: the bundle has no record, it has entries for this asset but no Sync
    // one of this owner, or it has no entry for this asset at all.
    const char* state = record == _loadedBundles.end()                             ? "unloaded"
                        : record->second.ReferenceToOwnersMap.contains(chain.Guid) ? "unowned"
                                                                                   : "empty references";
    throw InvalidOperationError(
        Format("Trying to unload an {3} bundle '{0}' for '{1}' for owner {2}!", name, chain.Guid, ownerId, state));
  }
}

bool AssetManager::IsAtHand(const IAssetReference& reference) const {
  return std::ranges::all_of(GetChain(reference).Bundles, [this](const std::string& name) {
    const auto loaded = _loadedBundles.find(name);
    // A record alone is not enough, for a bundle that is still being opened has one with no Bundle
    // in it.
    return loaded != _loadedBundles.end() && loaded->second.Bundle;
  });
}

bool AssetManager::IsHeldBy(const IAssetReference& reference, uint64_t ownerId) const {
  // Looking at the asset's own bundle is enough, because Hold makes the same entry in the whole
  // chain. Async and AddReference entries don't count as held.
  const auto record = _loadedBundles.find(_assetCatalog->GetBundleForAsset(reference.GetRuntimeKey()));
  if (record == _loadedBundles.end()) return false;

  const auto& lists = record->second.ReferenceToOwnersMap;
  const auto owners = lists.find(reference.GetRuntimeKey());
  return owners != lists.end() && std::ranges::count(owners->second, OwnerId{ownerId, OwnerType::Sync}) > 0;
}

std::filesystem::path AssetManager::GetAssetBundlePath(const std::string& bundle, bool reverseLookup) const {
  // The two conditions act as an exclusive or. A DLC bundle is sought among the downloads, and
  // with reverseLookup in the shipped directory; for a shipped bundle it is the other way round.
  const bool isAmongDownloads = _assetCatalog->IsDlcBundle(bundle) != reverseLookup;
  return isAmongDownloads ? _dlcDownloader->GetDlcPath(bundle) : _assetBundlesDirectory / bundle;
}

List<std::string> AssetManager::GetLoadedBundles() const {
  List<std::string> names;
  for (const auto& [name, record] : _loadedBundles) names.Add(name);
  return names;
}

AssetManager::Chain AssetManager::GetChain(const IAssetReference& reference) const {
  // The view doesn't own its text, yet the tables use it as a key, so the text must outlive the
  // entries made with it.
  const std::string_view guid = GetOrAddAssetReferenceStringRemap(reference);
  const std::string own = _assetCatalog->GetBundleForAsset(guid);
  Chain chain = {guid, _assetCatalog->GetAllDependencies(own).Items()};
  // The own bundle is taken out in case the dependencies name it, so that it stands in the chain
  // just once. Load and RunLoad both rely on its being last.
  std::erase(chain.Bundles, own);
  chain.Bundles.push_back(own);
  return chain;
}

Shared<AssetBundle> AssetManager::LoadBundleFromFile(const std::string& bundle) {
  const auto opening = _asyncLoadingBundles.find(bundle);
  const bool isOpening = opening != _asyncLoadingBundles.end();

  Shared<AssetBundle> opened =
      isOpening ? opening->second.Request.GetResult() : AssetBundle::Open(GetAssetBundlePath(bundle, false));
  if (!opened) opened = AssetBundle::Open(GetAssetBundlePath(bundle, true));
  if (opened) return opened;

  if (!isOpening) throw MakeUnableToLoadError(bundle);
  throw InvalidOperationError("Async bundle load failed for bundle '" + bundle +
                              "'. Was async call queued for cancellation and this forced it + unloaded it?");
}

InvalidOperationError AssetManager::MakeUnableToLoadError(const std::string& bundle) const {
  // Returned and not thrown, because RunOpen hands it to its waiters through SetError.
  return InvalidOperationError(Format("Unable to load bundle '{0}' at '{1}' or '{2}'.", bundle,
                                      GetAssetBundlePath(bundle, false).string(),
                                      GetAssetBundlePath(bundle, true).string()));
}

Ref<Object> AssetManager::CastBundleAsset(Ref<Asset> asset, AssetType type) {
  if (!asset) throw NullReferenceError(Format("Cannot cast a null asset to '{0}'", type.GetName()));

  const Ref<Object> cast = type.Fit(asset);
  if (!cast) throw ArgumentError(Format("Asset '{0}' is not the type '{1}'", asset->GetName(), type.GetName()));
  return cast;
}

void AssetManager::Hold(const Chain& chain, uint64_t ownerId) {
  for (const std::string& name : chain.Bundles) {
    std::vector<OwnerId>& owners = _loadedBundles[name].ReferenceToOwnersMap[chain.Guid];
    // Replaces whatever the owner had, so three loads still leave one Sync entry and one Unload
    // clears it. AddReference entries end here too, their purpose being to last until this load.
    // Async ones stay, since a load under way still needs them and ReleaseAsyncEntries removes
    // them.
    std::erase_if(owners, [&](OwnerId owner) { return owner.Id == ownerId && owner.Type != OwnerType::Async; });
    owners.push_back({ownerId, OwnerType::Sync});
  }
}

/// False when there is no such entry.
bool AssetManager::Release(const std::string& bundle, std::string_view guid, OwnerId owner) {
  const auto record = _loadedBundles.find(bundle);
  if (record == _loadedBundles.end()) return false;

  auto& lists = record->second.ReferenceToOwnersMap;
  const auto owners = lists.find(guid);
  if (owners == lists.end() || std::erase(owners->second, owner) == 0) return false;

  // An empty list must not stay behind, because CloseIfUnheld takes any list in the map for a
  // holder.
  if (owners->second.empty()) lists.erase(owners);
  CloseIfUnheld(bundle);
  return true;
}

void AssetManager::CloseIfUnheld(const std::string& bundle) {
  const auto record = _loadedBundles.find(bundle);
  if (record == _loadedBundles.end() || !record->second.ReferenceToOwnersMap.empty()) return;
  // RunOpen works on this record by reference, so it must not be erased now. RunOpen calls here
  // again when it is done.
  if (_asyncLoadingBundles.contains(bundle)) return;

  const Shared<AssetBundle> opened = record->second.Bundle;
  // The record goes before the bundle closes, so the table never offers one that is closing.
  // Bundle is null if the opening failed, and then only the record goes.
  _loadedBundles.erase(record);
  if (opened) opened->Close();
}

}  // namespace Corvane::Enterprise
