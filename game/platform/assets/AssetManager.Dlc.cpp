/*
 * Tracks which downloadable bundles are installed, with a hash for each bundle and one
 * comma-separated list of names in the preferences. FindDlcFault compares that record and the file
 * on disk with the catalog, and the other checks and downloads rest on its answer.
 * DownloadIfMissing starts a download, and its success leads to RecordInstalled. CleanUpOldDlc
 * walks the stored list and removes what the catalog no longer knows or what has a fault.
 */
#include "game/platform/assets/AssetManager.h"

#include <sstream>

#include "engine/core/Format.h"
#include "game/platform/preferences/Preferences.h"

namespace Corvane::Enterprise {

bool AssetManager::IsDlcReady(const IAssetReference& reference) const {
  if (!reference.IsDlcReference()) return true;

  for (const std::string& bundle : _assetCatalog->GetDlcBundlesForDlcReference(reference.GetRuntimeKey(), false)) {
    if (FindDlcFault(bundle)) return false;
  }
  return true;
}

bool AssetManager::DownloadDlcAndDependencies(const IAssetReference& reference, Shared<DownloadTracker>& tracker) {
  bool isAnyMissing = false;
  for (const std::string& bundle : _assetCatalog->GetDlcBundlesForDlcReference(reference.GetRuntimeKey(), true)) {
    // The |= doesn't stop at the first true, so the call is made for every bundle and all missing
    // ones are requested.
    isAnyMissing |= DownloadIfMissing(bundle, tracker);
  }
  return isAnyMissing;
}

int64_t AssetManager::GetMissingDlcAndDependenciesSize(const IAssetReference& reference) const {
  int64_t size = 0;
  for (const std::string& bundle : _assetCatalog->GetDlcBundlesForDlcReference(reference.GetRuntimeKey(), true)) {
    // Counts the full size of a faulty bundle: one of 1000 bytes with 400 on disk adds 1000, not
    // 600.
    if (FindDlcFault(bundle)) size += _assetCatalog->GetDlcBundleDetails(bundle)._size;
  }
  return size;
}

bool AssetManager::IsCustomDlcFileReady(const std::string& fileName) const {
  // A name that the catalog doesn't list as a DLC bundle counts as ready.
  return !IsDlcFileOrBundle(fileName) || !FindDlcFault(fileName);
}

bool AssetManager::DownloadCustomDlcFile(const std::string& fileName, Shared<DownloadTracker>& tracker) {
  return DownloadIfMissing(fileName, tracker);
}

std::filesystem::path AssetManager::GetDlcFilePath(const std::string& fileName) const {
  return _dlcDownloader->GetDlcPath(fileName);
}

List<std::string> AssetManager::GetDownloadedDlcFiles() const {
  List<std::string> names;
  std::istringstream stored(*_preferences->GetString(ExistingBundlesPrefsKey, ""));
  for (std::string name; std::getline(stored, name, ',');) {
    // Skips empty pieces, so an empty preference gives an empty list and not one with a nameless
    // bundle.
    if (!name.empty()) names.Add(name);
  }
  return names;
}

Text AssetManager::FindDlcFault(const std::string& bundle) const {
  const DlcDetails details = _assetCatalog->GetDlcBundleDetails(bundle);
  const Text stored = _preferences->GetString(PlayerPrefsPrefix + bundle, nullptr);
  // A bundle with no stored hash ends here as well, even if its file is on disk. The hash compared
  // is the one noted by RecordInstalled; the file's content is not read.
  if (stored != Text(details._hash)) return Format("Hash difference - '{0}' vs new '{1}'.", stored, details._hash);

  const std::filesystem::path path = GetAssetBundlePath(bundle, false);
  std::error_code error;
  const int64_t length = std::filesystem::file_size(path, error);
  // A file that is merely absent is an ordinary fault and gets its own text below; other errors
  // are reported with the path.
  if (error && error != std::errc::no_such_file_or_directory) {
    return "Something went wrong when trying to access FileInfo for '" + path.string() + "'.";
  }
  if (error || length < 1) return "File doesn't exist.";
  if (length == details._size) return nullptr;
  return Format("Dlc bundle size difference - current {0} vs new {1}.", length, details._size);
}

bool AssetManager::DownloadIfMissing(const std::string& bundle, Shared<DownloadTracker>& tracker) {
  if (!FindDlcFault(bundle)) return false;
  if (!tracker) tracker = MakeShared<DownloadTracker>();
  // After a failure the caller's tracker takes no more downloads. The answer stays true, since the
  // bundle is still missing.
  if (tracker->_done && tracker->_errored) return true;

  const Shared<IDownloadOperation> operation = _dlcDownloader->DownloadSingleDlc(
      bundle, _assetCatalog->GetDlcBundleDetails(bundle), *_dlcUrlProvider, tracker, *this);
  tracker->Add(operation);

  using Result = IDownloadOperation::Result;
  // Holds the manager weakly, so a download under way doesn't keep it alive; if the manager is
  // gone, nothing is recorded. A result other than success leaves the preferences as they were.
  const auto completed = [weak = Weak(this), bundle](Result result) {
    if (result == Result::WaitingToStart || result == Result::InProgress) {
      throw InvalidOperationError("Logic error, this shouldn't happen. Bundle: " + bundle);
    }
    if (const auto manager = weak.Lock(); manager && result == Result::Success) manager->RecordInstalled(bundle);
  };
  operation->OnCompleted(completed).Keep();
  return true;
}

void AssetManager::RecordInstalled(const std::string& bundle) {
  // Written even if the bundle is listed already, because an update changes the hash but not the
  // name.
  _preferences->Set(PlayerPrefsPrefix + bundle, _assetCatalog->GetDlcBundleDetails(bundle)._hash);

  List<std::string> installed = GetDownloadedDlcFiles();
  if (installed.Contains(bundle)) return;
  installed.Add(bundle);
  StoreInstalled(installed);
}

void AssetManager::RemoveInstalled(const std::string& bundle) {
  try {
    // The file goes first. If the record went first and the deletion failed, CleanUpOldDlc would
    // no longer find the name and the file would stay behind.
    _dlcDownloader->DeleteDlcBundle(bundle);
  } catch (const std::exception&) {
    return;  // it stays listed, and the next start tries again
  }

  _preferences->Remove(PlayerPrefsPrefix + bundle);
  List<std::string> installed = GetDownloadedDlcFiles();
  installed.Remove(bundle);
  StoreInstalled(installed);
}

void AssetManager::StoreInstalled(const List<std::string>& bundles) {
  std::string joined;
  // Two names a and b become "a,b". GetDownloadedDlcFiles splits at the commas, so a name must not
  // contain one.
  for (const std::string& name : bundles) joined += (joined.empty() ? "" : ",") + name;
  _preferences->Set(ExistingBundlesPrefsKey, joined);
}

void AssetManager::CleanUpOldDlc() {
  for (const std::string& bundle : GetDownloadedDlcFiles()) {
    // The catalog is asked first, so FindDlcFault never looks up details of a bundle that the
    // catalog has dropped. RemoveInstalled rewrites the stored list, while the loop runs over a
    // list parsed beforehand.
    if (!_assetCatalog->IsDlcBundle(bundle) || FindDlcFault(bundle)) RemoveInstalled(bundle);
  }
}

}  // namespace Corvane::Enterprise
