/*
 * Gives the bytes of remote files from shipped assets, the disk cache or the network. Enqueue puts
 * a request in a queue that up to three loops of ProcessDownloadQueue empty; each loop runs
 * DownloadFile and passes the result or error to the caller's task. DownloadFile picks the source,
 * and DownloadAndStore fetches and writes the file. The map of stored paths is kept in the
 * preferences, and the set of addresses in progress makes later requests for the same address
 * wait.
 */
#include "game/platform/cdn/DownloadManager.h"

#include "engine/assets/TextAsset.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/device/Files.h"
#include "engine/device/WebRequest.h"
#include "engine/json/Json.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/util/CryptoUtils.h"

namespace Corvane::Enterprise {

DownloadManager::DownloadManager(std::filesystem::path cacheDirPath, Shared<IPreferences> preferences,
                                 Ref<DownloadManagerConfiguration> configuration)
    : _cacheDirPath(std::move(cacheDirPath)), _preferences(std::move(preferences)) {
  PendingFile::RemoveLeftovers(_cacheDirPath);
  const std::string json = _preferences->GetString(StoredDownloadsKey, nullptr).ToString();
  // Text that doesn't parse leaves the map empty, and then no file counts as cached until it is
  // fetched again.
  if (const auto stored = TryFromJson<OrderedMap<std::string, int64_t>>(json)) _storedDownloads = stored;

  if (!configuration) return;
  for (const auto& shipped : configuration->ConfiguredAssets) {
    _configuredAssets.Set(*shipped.CdnUrl, shipped.Asset->GetText());
  }
}

// The path is also the key in the stored map, so another hash or folder would lose track of the
// files already there.
std::string DownloadManager::GetFilePath(const std::string& url) const {
  return _cacheDirPath / CryptoUtils::Sha1(url);
}

bool DownloadManager::IsFileCachedOnDisk(const Text& url) const {
  const std::string path = GetFilePath(url.ToString());
  std::error_code error;
  // A missing file gives the largest unsigned size, which passes the comparison, so only the error
  // check turns it away.
  return _storedDownloads.ContainsKey(path) && std::filesystem::file_size(path, error) > 0 && !error;
}

Task<> DownloadManager::DownloadFileWithoutRead(Text url, bool forceDownload, std::stop_token cancellation) {
  const Task<Text> download = Enqueue({url, forceDownload, /*ReturnData=*/false, cancellation});
  co_await download;
}

Task<Text> DownloadManager::Enqueue(DownloadQuery query) {
  const Request request{std::move(query), {}};
  _downloadQueue.push_back(request);
  if (_activeConcurrentDownloads < MaxConcurrentDownloads) ProcessDownloadQueue();
  return request.Outcome.GetTask();
}

Task<> DownloadManager::ProcessDownloadQueue() {
  ++_activeConcurrentDownloads;
  while (!_downloadQueue.empty()) {
    const Request request = _downloadQueue.front();
    _downloadQueue.pop_front();

    const Task<Text> download = DownloadFile(request.Query);
    // An error must not leave the loop, or the count below would stay too high and the queue would
    // lose this loop.
    try {
      co_await download;
    } catch (...) {
      // The caller hears of it below.
    }
    if (request.Query.CancellationToken.stop_requested() || !download.IsDone()) {
      request.Outcome.TrySetCancelled();
    } else {
      request.Outcome.TrySetFrom(download);
    }
  }
  --_activeConcurrentDownloads;
}

Task<Text> DownloadManager::DownloadFile(DownloadQuery query) {
  ThrowIfCancelled(query.CancellationToken);
  const std::string url = query.Url.ToString();
  if (url.empty()) co_return Text();
  if (!query.ForceDownload && _configuredAssets.ContainsKey(url)) {
    co_return query.ReturnData ? Text(_configuredAssets[url]) : Text();
  }

  // Whoever asked first may be about to bring it into the cache.
  const Task<> turn = WaitUntil([this, url] { return !_processingDownloads.contains(url); }, query.CancellationToken);
  co_await turn;

  Task<std::string> fetching;
  // Looked up only after the wait, so a request that waited for the same address finds the file
  // just stored instead of fetching it again.
  if (query.ForceDownload || !IsFileCachedOnDisk(url)) {
    fetching = DownloadAndStore(url, query.CancellationToken);
  } else {
    RenewExpiry(GetFilePath(url));
    if (!query.ReturnData) co_return Text();
    fetching = OnPool([path = GetFilePath(url)] { return ReadFile(path); });
  }
  const std::string bytes = co_await fetching;
  co_return query.ReturnData ? Text(bytes) : Text();
}

Task<std::string> DownloadManager::DownloadAndStore(std::string url, std::stop_token cancellation) {
  _processingDownloads.insert(url);
  try {
    const WebRequest request({.Url = url});  // aborted when this call ends
    const Task<> receiving = WithCancellation(request.GetTask(), cancellation);
    co_await receiving;

    const WebResponse& response = request.GetResponse();
    if (!response.Error.empty()) throw Error(response.Error);
    if (response.Body.empty()) throw Error("Downloaded data is null");

    const Task<> writing = OnPool([path = GetFilePath(url), bytes = response.Body] { WriteFile(path, bytes); });
    co_await writing;
    // The path is recorded only after the write, and the address is released only after that, so a
    // waiting request finds both file and entry.
    RenewExpiry(GetFilePath(url));
    _processingDownloads.erase(url);
    co_return response.Body;
  } catch (...) {
    // Left in the set, the address would keep later requests for it waiting in DownloadFile.
    _processingDownloads.erase(url);
    throw;
  }
}

void DownloadManager::RenewExpiry(const std::string& path) {
  // A hit counts as well as a download: a file fetched on day 0 and read on day 3 gets day 10.
  _storedDownloads.Set(path, Clock::GetUtcNow().AddDays(7).GetTicks());
  _preferences->Set(StoredDownloadsKey, Text(ToJson(_storedDownloads)));
  _preferences->Save();
}

REGISTER(DownloadManagerConfiguration::ConfiguredAsset)
REGISTER(DownloadManagerConfiguration)

}  // namespace Corvane::Enterprise
