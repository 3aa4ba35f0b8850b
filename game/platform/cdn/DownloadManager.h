#pragma once

#include <deque>
#include <filesystem>
#include <unordered_set>

#include "engine/assets/Asset.h"
#include "engine/core/OrderedMap.h"
#include "game/platform/cdn/IDownloadManager.h"

namespace Engine {
class TextAsset;
}

namespace Corvane::Enterprise {

class IPreferences;

/// Files that are shipped in place of their downloads.
class DownloadManagerConfiguration : public Asset {
 public:
  struct ConfiguredAsset : Record {
    Text CdnUrl;
    Ref<TextAsset> Asset;

    FIELDS(Record, CdnUrl, Asset)
  };

  Text EditorDownloadFolder = "Assets/CdnAssets";  // for authors; the game doesn't read it
  List<ConfiguredAsset> ConfiguredAssets;

  FIELDS(Asset, EditorDownloadFolder, ConfiguredAssets)
};

struct DownloadQuery {
  Text Url;
  bool ForceDownload = false;  // also when it is shipped or cached
  bool ReturnData = true;
  std::stop_token CancellationToken;
};

/// Downloads a file once, and serves it from the disk from then on. A file appears whole or not at all.
class DownloadManager : public SharedObject, public IDownloadManager {
 public:
  static constexpr const char* StoredDownloadsKey = "DownloadManager::StoredDownloads";
  static constexpr int MaxConcurrentDownloads = 3;

  /// The configuration may be none.
  DownloadManager(std::filesystem::path cacheDirPath, Shared<IPreferences> preferences,
                  Ref<DownloadManagerConfiguration> configuration);

  /// Gives the bytes; none when they weren't asked for, or there is no address.
  Task<Text> Enqueue(DownloadQuery query);
  std::string GetFilePath(const std::string& url) const;

  bool IsFileCachedOnDisk(const Text& url) const override;
  Task<> DownloadFileWithoutRead(Text url, bool forceDownload, std::stop_token cancellation) override;

 private:
  struct Request {
    DownloadQuery Query;
    TaskSource<Text> Outcome;
  };

  Task<> ProcessDownloadQueue();
  Task<Text> DownloadFile(DownloadQuery query);
  Task<std::string> DownloadAndStore(std::string url, std::stop_token cancellation);
  void RenewExpiry(const std::string& path);

  std::filesystem::path _cacheDirPath;
  Shared<IPreferences> _preferences;
  OrderedMap<std::string, std::string> _configuredAssets;  // bytes by address
  OrderedMap<std::string, int64_t> _storedDownloads;       // the ticks of its expiry in UTC, by path
  std::unordered_set<std::string> _processingDownloads;
  std::deque<Request> _downloadQueue;
  int _activeConcurrentDownloads = 0;
};

}  // namespace Corvane::Enterprise
