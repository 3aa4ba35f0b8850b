#pragma once

#include <deque>
#include <optional>

#include "engine/core/Task.h"
#include "game/platform/assets/DownloadOperation.h"
#include "game/platform/assets/IDlcDownloader.h"
#include "native/AssetPacks.h"

namespace Corvane::Enterprise {

/// Its handlers hear only of a success.
class DownloadOperationPad : public DownloadOperation {
 public:
  explicit DownloadOperationPad(std::string packName) : _packName(std::move(packName)) {}

  const std::string& GetPackName() const { return _packName; }
  float GetProgress() const override { return _result == Result::Success ? 1 : _transferProgress; }
  void Finish(Result result) override;

 protected:
  const char* GetAlreadyStartedMessage() const override { return "PAD op already set."; }

 private:
  std::string _packName;
};

/// Has the store install one asset pack for each file, one at a time. Requests for the same file share a transfer.
class DlcDownloaderPad : public IDlcDownloader {
 public:
  /// Removes the packs of earlier catalogs: they are named by hashes that nothing else remembers.
  explicit DlcDownloaderPad(Shared<AssetCatalog> catalog);

  void Update() override;
  Shared<IDownloadOperation> DownloadSingleDlc(const std::string& dlcBundle, const DlcDetails& dlcDetails,
                                               const DlcUrlProviderBase& dlcUrlProvider,
                                               Shared<DownloadTracker> tracker,
                                               const AssetManager& assetManager) override;
  /// Empty while the pack is not installed.
  std::filesystem::path GetDlcPath(const std::string& dlcBundle) const override;
  void DeleteDlcBundle(const std::string& dlcBundle) override;

 private:
  using Result = IDownloadOperation::Result;

  struct DownloadQueueEntry {
    std::string BundleName;
    Shared<DownloadTracker> Tracker;
    Shared<DownloadOperation> Operation;
  };

  struct DownloadEntry {
    std::string BundleName;
    Shared<Native::AssetPackDownload> Operation;
    DownloadOwners Owners;
    Task<bool> HashCheck;  // none until the store is done
  };

  std::string GetPackName(const std::string& dlcBundle) const;
  void Start(const DownloadQueueEntry& request);
  void WatchTransfer();
  void End(Result result, const std::string& message);

  Shared<AssetCatalog> _catalog;
  std::deque<DownloadQueueEntry> _queued;
  std::optional<DownloadEntry> _download;
};

}  // namespace Corvane::Enterprise
