#include "native/AssetPacks.h"

#include <map>

#include "engine/assets/AssetCatalog.h"
#include "engine/core/Background.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"

namespace Native {

using namespace Engine;

namespace {

std::filesystem::path FolderOfInstalledPack(const std::string& pack) {
  return Paths::GetPersistent() / "AssetPacks" / pack;
}

}  // namespace

std::filesystem::path AssetPacks::GetPath(const std::string& pack) {
  const std::filesystem::path folder = FolderOfInstalledPack(pack);
  std::error_code unreadable;
  return std::filesystem::is_directory(folder, unreadable) ? folder : "";
}

Shared<AssetPackDownload> AssetPacks::Download(const std::string& pack) {
  const auto download = MakeShared<AssetPackDownload>();
  const auto files = std::make_shared<std::map<std::filesystem::path, std::string>>();

  const auto fetch = [files, offered = Paths::GetShipped() / BakedFolders::StorePacks / pack] {
    for (const auto& file : std::filesystem::directory_iterator(offered)) {
      (*files)[file.path().filename()] = ReadFile(file);
    }
  };
  Background::Run(fetch, [download, files, pack](std::exception_ptr error) {
    download->_isDone = true;
    download->_hasFailed = true;
    if (error || download->_isCancelled) return;

    for (const auto& [name, bytes] : *files) WriteFile(FolderOfInstalledPack(pack) / name, bytes);
    download->_hasFailed = false;
  });
  return download;
}

void AssetPacks::Remove(const std::string& pack) {
  std::error_code notThere;
  std::filesystem::remove_all(FolderOfInstalledPack(pack), notThere);
}

}  // namespace Native
