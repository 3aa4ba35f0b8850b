/*
 * Serves requests for bundle files from the web through a queue and at most one running transfer.
 * A request either joins the transfer of the same bundle or waits until a call of Update finds no
 * transfer running. From then on each Update moves the transfer one step: it watches the bytes
 * while they arrive, then judges the answer, then waits for a hash check on the pool. Whatever the
 * outcome, the transfer leaves through End, which tells everyone who shared it.
 */
#include "game/platform/assets/DlcDownloaderCdn.h"

#include "engine/assets/BundleFile.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/assets/AssetManagerUtil.h"

namespace Corvane::Enterprise {

// Once finished, a failed operation counts as 1 just like a success, so that a tracker's mean can
// still fill up. Only an abort falls back to 0.
float DownloadOperationCdn::GetProgress() const {
  if (!IsDone()) return _transferProgress;
  return _result == Result::Aborted ? 0 : 1;
}

DlcDownloaderCdn::DlcDownloaderCdn() : DlcDownloaderCdn(AssetManagerUtil::GetDefaultDlcBundlesPath()) {}

DlcDownloaderCdn::DlcDownloaderCdn(std::filesystem::path dlcBundlesPath) : _dlcBundlesPath(std::move(dlcBundlesPath)) {
  if (_dlcBundlesPath.empty()) ThrowArgumentNull("dlcBundlesPath");
  PendingFile::RemoveLeftovers(_dlcBundlesPath);
}

Shared<IDownloadOperation> DlcDownloaderCdn::DownloadSingleDlc(const std::string& dlcBundle,
                                                               const DlcDetails& dlcDetails,
                                                               const DlcUrlProviderBase& dlcUrlProvider,
                                                               Shared<DownloadTracker> tracker,
                                                               const AssetManager& assetManager) {
  const Shared<AssetCatalog> catalog = assetManager.GetAssetCatalog();
  const std::string url =
      dlcUrlProvider.GetUrl(dlcBundle, catalog->_dlcStorageKey, dlcDetails._hash, catalog->_dlcBuildType);

  const DownloadQueueEntry request = {dlcBundle, dlcDetails, url, tracker, MakeShared<DownloadOperationCdn>()};
  if (!TryJoin(request)) _queuedDownloads.push_back(request);
  return request.Operation;
}

void DlcDownloaderCdn::DeleteDlcBundle(const std::string& dlcBundle) {
  // The name may come from the preferences: it must not lead out of the folder.
  if (dlcBundle.find('/') == std::string::npos) std::filesystem::remove(GetDlcPath(dlcBundle));
}

void DlcDownloaderCdn::Update() {
  if (!_download && !_queuedDownloads.empty()) {
    Start(_queuedDownloads.front());
    // Start adds no owner. This pass does: it joins the started request itself and any others for
    // the same bundle, and takes them out of the queue. With A, B, A queued, A starts, both A
    // requests join and B stays.
    std::erase_if(_queuedDownloads, [this](const DownloadQueueEntry& request) { return TryJoin(request); });
  }
  if (!_download) return;

  _download->Request.IsDone() ? CheckAnswer() : WatchTransfer();
}

bool DlcDownloaderCdn::TryJoin(const DownloadQueueEntry& request) {
  // Only the name is compared: whoever joins gets the file and the hash check of the request that
  // started the transfer.
  if (!_download || _download->BundleName != request.BundleName) return false;
  _download->Owners.Add(request.Tracker, request.Operation);
  return true;
}

void DlcDownloaderCdn::Start(const DownloadQueueEntry& request) {
  const WebRequestOptions options = {.Url = request.Url, .SaveAs = GetDlcPath(request.BundleName)};
  _download.reset(new DownloadEntry{request.BundleName, request.Details, WebRequest(options)});
  // The stall clock must start here. Left at 0, it would make the first look at a transfer without
  // bytes measure from time zero.
  _download->LastDownloadUpdate = Clock::GetRealTime();
}

void DlcDownloaderCdn::WatchTransfer() {
  const std::string& url = _download->Request.GetUrl();
  const uint64_t bytes = _download->Request.GetDownloadedBytes();
  // The lower bound of 1 avoids a division by zero for a file listed with size 0, and SetProgress
  // clamps what overshoots. 50 bytes of 200 give 0.25.
  _download->Owners.SetProgress(static_cast<float>(bytes) / std::max(1, _download->Details._size));

  // The exchange stores the new count and yields the old one, so the clock moves on only when the
  // count has changed. A count that last changed at 20 s and is the same at 30.5 s has stalled for
  // 10.5 s, which is over the limit.
  if (bytes != std::exchange(_download->LastDownloadBytes, bytes)) _download->LastDownloadUpdate = Clock::GetRealTime();
  if (Clock::GetRealTime() - _download->LastDownloadUpdate > StallTimeout) {
    End(Result::Aborted, Format("[CDN] WebRequest '{0}' timed out after {1:F2} seconds.", url, StallTimeout));
  } else if (_download->Owners.DoAllWantAbort()) {
    End(Result::Aborted, "[CDN] WebRequest '" + url + "' aborted by user.");
  }
}

void DlcDownloaderCdn::CheckAnswer() {
  const std::string& url = _download->Request.GetUrl();
  const WebResponse& response = _download->Request.GetResponse();
  if (response.Result != WebResult::Success) {
    const std::string fileError = response.Result == WebResult::DataProcessingError ? response.Error : "";
    // The shift holds only while both enums list their common names in the same order.
    const auto result = static_cast<Result>(static_cast<int>(response.Result) + 1);  // the one of the same name
    return End(result, Format("[CDN] WebRequest '{0}' errored {1} ['{2}'] with response code {3}. "
                              "Download handler error: '{4}'.",
                              url, response.Result, response.Error, response.Status, fileError));
  }

  constexpr const char* refusal = "[CDN] WebRequest '{0}' errored '{1}' with response code {2}.";
  // The transfer itself may succeed with another status; only 200 lets the file go on to the hash
  // check.
  if (response.Status != 200) {
    return End(Result::ProtocolError, Format(refusal, url, "Unexpected status", response.Status));
  }
  if (!_download->HashCheck) {
    // Started once and then polled by later updates. The lambda owns copies of path and hash, so
    // the pool does not touch the download entry.
    _download->HashCheck = OnPool(
        [path = GetDlcPath(_download->BundleName), hash = _download->Details._hash] { return HasHash(path, hash); });
  }
  if (!_download->HashCheck.IsDone()) return;
  // A check that failed to run is treated like a wrong hash, and its result is not read.
  if (_download->HashCheck.IsSucceeded() && _download->HashCheck.GetResult()) return End(Result::Success, "");
  End(Result::DataProcessingError, Format(refusal, url, "The file does not have its hash", response.Status));
}

void DlcDownloaderCdn::End(Result result, const std::string& message) {
  // The entry is moved out before the owners hear of the end, because their handlers may request
  // the same bundle again. That request must queue for a new transfer, not join the finished one.
  const std::unique_ptr<DownloadEntry> ended = std::move(_download);
  std::error_code notThere;
  // Goes before the owners are told, so that they find no bad file in place. The error code keeps
  // a missing file from throwing.
  if (result != Result::Success) std::filesystem::remove(GetDlcPath(ended->BundleName), notThere);
  ended->Owners.Finish(result, message);
}

}  // namespace Corvane::Enterprise
