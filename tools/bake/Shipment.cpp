/*
 * Builds the whole output of a bake in memory and then brings a folder in line with it. The
 * constructor groups the sources into bundles, works out what each bundle needs, and fills the
 * catalog; every file lands in `_files` under its path relative to the output. Bundles that a DLC
 * reference lists go to the server folder instead of the shipped one. WriteTo compares `_files`
 * with the disk, so unchanged files are not written again.
 */
#include "tools/bake/Shipment.h"

#include "engine/core/Guid.h"
#include "engine/device/Files.h"
#include "tools/bake/BakeError.h"

namespace Bake {

using namespace Engine;

Shipment::Shipment(std::deque<Source>& sources, Downloads downloads, const std::filesystem::path& content)
    : _downloads(std::move(downloads)) {
  // The order matters: AddBundles moves the stored assets out of the sources, so their needs must
  // be read before. AddReferences uses the dependencies and the places that the steps before it
  // fill in.
  FindDependencies(sources);
  AddBundles(sources);
  AddPlainDownloads(content);
  AddVideos(content);
  AddReferences();
  _catalog.SetDlcBundleDetails(_places);
  _catalog._dlcBuildType = _downloads.BuildType;
  _catalog._usePlayStoreAssetDelivery = _downloads.UsesStorePacks;

  StoredAsset catalog;
  // Comes last, because the catalog is stored as it is at this moment; a later change to it would
  // not reach the file.
  catalog.Fields = _catalog.Serialize();
  _files[AssetCatalog::DefaultName] = BundleFile::Compose(AssetCatalog::DefaultName, {catalog});
}

void Shipment::FindDependencies(const std::deque<Source>& sources) {
  std::map<std::string, std::string> bundlesByPath;
  for (const Source& source : sources) bundlesByPath[source.Stored.Path] = source.GetBundle();

  std::map<std::string, std::set<std::string>> direct;
  for (const Source& source : sources) {
    const std::string& bundle = bundlesByPath.at(source.Stored.Path);
    std::set<std::string>& needed = direct[bundle];
    for (const std::string& need : source.Stored.Needs) {
      // Every need must be the path of one of the sources, or `at` throws.
      const std::string& other = bundlesByPath.at(need);
      // Each pair of bundles is looked at once. Only a shipped bundle that needs a downloaded one
      // is refused; a downloaded bundle may need either kind.
      if (!needed.insert(other).second || _downloads.FindReferenceOf(other).empty()) continue;
      if (!_downloads.FindReferenceOf(bundle).empty()) continue;
      throw BakeError(source.File, "'" + need + "' is downloaded: shipped content names it by an AssetReference only");
    }
  }

  for (const auto& [bundle, needed] : direct) {
    // The list grows while it is walked, which reaches indirect needs: if A needs B and B needs C,
    // it goes from [A] to [A, B] to [A, B, C]. Starting with the bundle itself lets circles end,
    // and it is taken off again afterwards.
    List<std::string> all = {bundle};
    for (int i = 0; i < all.Count(); ++i) {
      for (const std::string& other : direct.at(all[i])) {
        if (!all.Contains(other)) all.Add(other);
      }
    }
    all.RemoveAt(0);
    _dependencies.Add(bundle, all);
  }
}

void Shipment::AddBundles(std::deque<Source>& sources) {
  std::map<std::string, std::vector<StoredAsset>> bundles;
  OrderedMap<std::string, std::string> assetToBundle;
  for (Source& source : sources) {
    // Asked before the move below, since the name can come from the stored path.
    const std::string bundle = source.GetBundle();
    const StoredAsset& stored = bundles[bundle].emplace_back(std::move(source.Stored));
    assetToBundle.Add(stored.Guid, bundle);
    // The catalog records only the GUIDs that don't follow from the path.
    if (stored.Guid != Guid::FromName(stored.Path).ToDigits()) _catalog.SetFixedGuid(stored.Path, stored.Guid);
  }

  OrderedMap<std::string, BundleDetails> results;
  for (const auto& [name, assets] : bundles) {
    results.Add(name, AddFile(name, BundleFile::Compose(name, assets), !_downloads.FindReferenceOf(name).empty()));
  }
  _catalog.SetResults(results, assetToBundle);
  _catalog.SetCustomDependencies(_dependencies);
}

void Shipment::AddPlainDownloads(const std::filesystem::path& content) {
  OrderedMap<std::string, BundleDetails> files;
  for (const std::string& file : _downloads.Files) {
    // Folders are dropped, so "a/x.bin" and "b/x.bin" clash. Bundle names are taken as well, and
    // `_dependencies` has an entry for each bundle.
    const std::string name = std::filesystem::path(file).filename();
    std::optional<std::string> bytes = TryReadFile(content / file);
    if (!bytes) throw BakeError(Downloads::FileName, "files: there is no '" + file + "'");
    if (files.ContainsKey(name) || _dependencies.ContainsKey(name)) {
      throw BakeError(Downloads::FileName, "files: the name '" + name + "' is taken");
    }
    files.Add(name, AddFile(name, std::move(*bytes), true));
  }
  _catalog.SetCustomDlcFilesToBundleDetails(files);
}

void Shipment::AddVideos(const std::filesystem::path& content) {
  std::error_code noSuchFolder;
  // With the error code, a missing folder gives an empty walk instead of an exception.
  for (const auto& entry : std::filesystem::directory_iterator(content / BakedFolders::Videos, noSuchFolder)) {
    if (entry.path().extension() == ".mp4") _files[entry.path().lexically_relative(content)] = ReadFile(entry.path());
  }
}

void Shipment::AddReferences() {
  OrderedMap<std::string, List<std::string>> references;
  for (const auto& [name, listed] : _downloads.References) {
    // A copy, so that adding bundles doesn't lengthen the list that the loop walks.
    List<std::string> bundles = listed.Clone();
    for (const std::string& bundle : listed) {
      if (!_dependencies.ContainsKey(bundle)) {
        throw BakeError(Downloads::FileName, "references: " + name + ": no folder with assets gives '" + bundle + "'");
      }
      for (const std::string& other : _dependencies[bundle]) {
        // Only downloaded files have a place, so shipped dependencies stay out of the reference.
        if (_places.ContainsKey(other) && !bundles.Contains(other)) bundles.Add(other);
      }
    }
    references.Add(Guid::FromName(name).ToDigits(), bundles);
  }
  _catalog.SetDlcReferenceToBundleMap(references);
}

BundleDetails Shipment::AddFile(const std::string& name, std::string bytes, bool isDownloaded) {
  const BundleDetails details = {BundleChecksum(bytes), BundleHash(bytes)};
  std::filesystem::path path = std::filesystem::path(BakedFolders::Bundles) / name;
  if (isDownloaded) {
    // Named by its hash, so changed bytes get another path on the server.
    path = std::filesystem::path(BakedFolders::Server) / _downloads.StorageKey / details.Hash;
    if (_downloads.UsesStorePacks) {
      _files[std::filesystem::path(BakedFolders::StorePacks) / DefaultPackNameResolverPAD(details.Hash) / name] = bytes;
    }
    _places.Add(name, {path, _downloads.StorageKey, static_cast<int>(bytes.size())});
  }
  // Moved last: the hash, the size and the copy for the store pack all need the bytes.
  _files[path] = std::move(bytes);
  return details;
}

int Shipment::WriteTo(const std::filesystem::path& folder) const {
  int written = 0;
  for (const auto& [path, bytes] : _files) {
    // A file that is missing gives no value, which never equals the bytes, so it gets written.
    if (TryReadFile(folder / path) == bytes) continue;
    WriteFile(folder / path, bytes);
    ++written;
  }

  // Only these folders are cleared of stale files; anything else in the output folder is left
  // alone.
  for (const char* ours :
       {BakedFolders::Bundles, BakedFolders::Server, BakedFolders::StorePacks, BakedFolders::Videos}) {
    std::error_code noSuchFolder;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder / ours, noSuchFolder)) {
      const bool isStale = entry.is_regular_file() && !_files.contains(entry.path().lexically_relative(folder));
      if (isStale) std::filesystem::remove(entry.path());
    }
  }
  return written;
}

}  // namespace Bake
