/*
 * Installs packs by copying them from the shipped folder to the persistent one, where an installed
 * pack is simply a folder of its name. Download reads the files in the background and writes them
 * in the completion callback, which also sets the flags that the caller polls.
 */
#include "native/AssetPacks.h"

#include <map>

#include "engine/assets/AssetCatalog.h"
#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"

namespace Native {

using namespace Engine;

namespace {

std::filesystem::path FolderOfInstalledPacks() { return Paths::GetPersistent() / "AssetPacks"; }

/// False, and nothing is left of the pack, when the disk doesn't take it.
bool TryInstallPack(const std::string& pack, const std::map<std::filesystem::path, std::string>& files) try {
  for (const auto& [name, bytes] : files) WriteFile(FolderOfInstalledPacks() / pack / name, bytes);
  return true;
} catch (const FileError& error) {
  Log::Warning(error.what());
  // Takes away the files written before the failure; otherwise GetPath would find the folder and
  // report half a pack as installed.
  AssetPacks::Remove(pack);
  return false;
}

}  // namespace

std::filesystem::path AssetPacks::GetPath(const std::string& pack) {
  const std::filesystem::path folder = FolderOfInstalledPacks() / pack;
  std::error_code unreadable;
  return std::filesystem::is_directory(folder, unreadable) ? folder : "";
}

List<std::string> AssetPacks::GetInstalled() {
  List<std::string> packs;
  std::error_code noneYet;
  // With an error code a missing folder gives an empty range instead of an exception, so the list
  // is empty before the first installation.
  for (const auto& folder : std::filesystem::directory_iterator(FolderOfInstalledPacks(), noneYet)) {
    packs.Add(folder.path().filename());
  }
  return packs;
}

Shared<AssetPackDownload> AssetPacks::Download(const std::string& pack) {
  const auto download = MakeShared<AssetPackDownload>();
  // Owned by both callbacks, because it has to outlive this call.
  const auto files = std::make_shared<std::map<std::filesystem::path, std::string>>();

  const auto fetch = [files, offered = Paths::GetShipped() / BakedFolders::StorePacks / pack] {
    for (const auto& file : std::filesystem::directory_iterator(offered)) {
      (*files)[file.path().filename()] = ReadFile(file);
    }
  };
  Background::Run(fetch, [download, files, pack](std::exception_ptr error) {
    download->_isDone = true;
    // The order matters: nothing is written after a failed read or a cancellation, and a cancelled
    // download counts as failed.
    download->_hasFailed = error || download->_isCancelled || !TryInstallPack(pack, *files);
  });
  return download;
}

void AssetPacks::Remove(const std::string& pack) {
  std::error_code notThere;
  // A pack that isn't installed is no error.
  std::filesystem::remove_all(FolderOfInstalledPacks() / pack, notThere);
}

}  // namespace Native
