/*
 * Queues requests for bundle files and carries them out one transfer at a time. DownloadSingleDlc
 * only notes a request and returns its operation; the work happens in Update, so nothing proceeds
 * unless that is called regularly. Each request has an operation of its own, while the transfer
 * behind it may be shared.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/device/WebRequest.h"
#include "game/platform/assets/DownloadOperation.h"
#include "game/platform/assets/IDlcDownloader.h"

namespace Corvane::Enterprise {

class DownloadOperationCdn : public DownloadOperation {
 public:
  float GetProgress() const override;

 protected:
  const char* GetAlreadyStartedMessage() const override { return "[CDN] Already started."; }
};

/// Downloads from the content server into one folder, one file at a time. Requests for the same file share a transfer.
class DlcDownloaderCdn : public IDlcDownloader {
 public:
  DlcDownloaderCdn();
  explicit DlcDownloaderCdn(std::filesystem::path dlcBundlesPath);

  void Update() override;
  Shared<IDownloadOperation> DownloadSingleDlc(const std::string& dlcBundle, const DlcDetails& dlcDetails,
                                               const DlcUrlProviderBase& dlcUrlProvider,
                                               Shared<DownloadTracker> tracker,
                                               const AssetManager& assetManager) override;
  std::filesystem::path GetDlcPath(const std::string& dlcBundle) const override { return _dlcBundlesPath / dlcBundle; }
  void DeleteDlcBundle(const std::string& dlcBundle) override;

 private:
  using Result = IDownloadOperation::Result;

  static constexpr double StallTimeout = 10;  // seconds of real time without a new byte

  struct DownloadQueueEntry {
    std::string BundleName;
    DlcDetails Details;
    // Worked out when the request is made, so the URL provider is not needed afterwards.
    std::string Url;
    Shared<DownloadTracker> Tracker;
    Shared<DownloadOperation> Operation;
  };

  struct DownloadEntry {
    std::string BundleName;
    DlcDetails Details;
    WebRequest Request;
    DownloadOwners Owners;
    // The count seen by the latest update; comparing it with the current one shows whether the
    // transfer still moves.
    uint64_t LastDownloadBytes = 0;
    double LastDownloadUpdate = 0;
    Task<bool> HashCheck;  // none until the file is there
  };

  // False when nothing is running or another bundle is; the request must then stay queued.
  bool TryJoin(const DownloadQueueEntry& request);
  void Start(const DownloadQueueEntry& request);
  void WatchTransfer();
  void CheckAnswer();
  // Needs a running download and leaves none, so callers do nothing more with the entry
  // afterwards.
  void End(Result result, const std::string& message);

  std::filesystem::path _dlcBundlesPath;
  std::vector<DownloadQueueEntry> _queuedDownloads;
  // Null while idle, which is what allows the next queued request to start.
  std::unique_ptr<DownloadEntry> _download;
};

}  // namespace Corvane::Enterprise
