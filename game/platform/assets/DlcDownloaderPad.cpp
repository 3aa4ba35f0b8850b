/*
 * Gets bundle files by having the store install asset packs, each named after the hash that the
 * catalog gives for its bundle. Update starts queued requests until one really needs the store,
 * then polls that one. When the store is done, the file's hash is checked on the pool, and End
 * passes the result to the owners. Requests that were already queued for the same bundle are not
 * merged; after a success, the later ones find the file in place.
 */
#include "game/platform/assets/DlcDownloaderPad.h"

#include "engine/assets/BundleFile.h"
#include "engine/core/Background.h"

namespace Corvane::Enterprise {

using Native::AssetPacks;

// A failure only sets the result, which polling can see. The base class would also raise the event
// and clear its handlers.
void DownloadOperationPad::Finish(Result result) {
  if (result == Result::Success) return DownloadOperation::Finish(result);
  _result = result;
}

DlcDownloaderPad::DlcDownloaderPad(Shared<AssetCatalog> catalog) : _catalog(std::move(catalog)) {
  List<std::string> outdated = AssetPacks::GetInstalled();
  // Strikes out what the catalog still names, so that only stale packs remain: with p1, p2 and p3
  // installed and p2 and p3 in the catalog, p1 is removed.
  for (const std::string& bundle : _catalog->GetAllDlcAssetBundles()) outdated.Remove(GetPackName(bundle));
  for (const std::string& pack : outdated) AssetPacks::Remove(pack);
}

std::string DlcDownloaderPad::GetPackName(const std::string& dlcBundle) const {
  return DefaultPackNameResolverPAD(_catalog->GetAssetBundleHash(dlcBundle));
}

std::filesystem::path DlcDownloaderPad::GetDlcPath(const std::string& dlcBundle) const {
  const std::filesystem::path pack = AssetPacks::GetPath(GetPackName(dlcBundle));
  // The empty path is passed on as it is; joined with the name, it would turn into a relative path
  // that looks like a real file.
  return pack.empty() ? pack : pack / dlcBundle;
}

void DlcDownloaderPad::DeleteDlcBundle(const std::string& dlcBundle) {
  // One that the catalog has dropped went with the outdated packs.
  if (_catalog->IsDlcBundle(dlcBundle)) AssetPacks::Remove(GetPackName(dlcBundle));
}

Shared<IDownloadOperation> DlcDownloaderPad::DownloadSingleDlc(const std::string& dlcBundle, const DlcDetails&,
                                                               const DlcUrlProviderBase&,
                                                               Shared<DownloadTracker> tracker, const AssetManager&) {
  // The details, the URL provider and the asset manager are not used: the catalog supplies the
  // hash.
  const Shared<DownloadOperation> operation = MakeShared<DownloadOperationPad>(GetPackName(dlcBundle));
  if (_download && _download->BundleName == dlcBundle) {
    _download->Owners.Add(tracker, operation);
  } else {
    _queued.push_back({dlcBundle, tracker, operation});
  }
  return operation;
}

void DlcDownloaderPad::Update() {
  // A loop, because Start ends a request at once when its file is already there. Several such
  // requests can finish in one update.
  while (!_download && !_queued.empty()) {
    // Copied and popped before Start, which may run completion handlers that add to this queue.
    const DownloadQueueEntry request = _queued.front();
    _queued.pop_front();
    Start(request);
  }
  if (_download) WatchTransfer();
}

void DlcDownloaderPad::Start(const DownloadQueueEntry& request) {
  _download = {request.BundleName};
  _download->Owners.Add(request.Tracker, request.Operation);
  if (HasHash(GetDlcPath(request.BundleName), _catalog->GetAssetBundleHash(request.BundleName))) {
    return End(Result::Success, "");
  }

  DeleteDlcBundle(request.BundleName);  // the store would keep a damaged pack
  _download->Operation = AssetPacks::Download(GetPackName(request.BundleName));
}

void DlcDownloaderPad::WatchTransfer() {
  const std::string bundle = _download->BundleName;
  const std::string pack = GetPackName(bundle);
  // Asked first, so an abort wins even when the store has finished or the hash check is still
  // running.
  if (_download->Owners.DoAllWantAbort()) {
    _download->Operation->Cancel();
    return End(Result::Aborted, "PAD download aborted: '" + pack + "'");
  }

  _download->Owners.SetProgress(_download->Operation->GetProgress());
  if (!_download->Operation->IsDone()) return;
  if (!_download->HashCheck) {
    _download->HashCheck = OnPool(
        [path = GetDlcPath(bundle), hash = _catalog->GetAssetBundleHash(bundle)] { return HasHash(path, hash); });
  }
  if (!_download->HashCheck.IsDone()) return;

  // The causes go from the store's own failure over a missing pack to a wrong hash, so that each
  // is reported as what it is.
  if (_download->Operation->HasFailed()) return End(Result::ProtocolError, "PAD failed for '" + pack + "'.");
  if (GetDlcPath(bundle).empty()) return End(Result::ConnectionError, "PAD did not install pack '" + pack + "'.");
  if (_download->HashCheck.IsSucceeded() && _download->HashCheck.GetResult()) return End(Result::Success, "");

  DeleteDlcBundle(bundle);
  End(Result::DataProcessingError, "PAD failed for '" + pack + "'.");
}

void DlcDownloaderPad::End(Result result, const std::string& message) {
  // Empties the member before the owners are told, so that a handler asking for the same bundle
  // queues anew. The old entry lives until the statement ends.
  std::exchange(_download, std::nullopt)->Owners.Finish(result, message);
}

}  // namespace Corvane::Enterprise
