#pragma once

#include <filesystem>
#include <stop_token>

#include "engine/core/DateTime.h"
#include "engine/core/Task.h"
#include "game/serialization/CdnRecords.h"

namespace Corvane::Enterprise {
class IPreferences;
}

namespace Corvane::Enterprise::CDN {

/// A configuration item that was downloaded, checked and parsed.
struct CdnConfiguration {
  Text Url;
  Text Check;  // SHA-256 of its bytes
  std::shared_ptr<void> JsonObject;
};

/// Makes the record of one item type, on the pool.
struct ItemParser {
  std::shared_ptr<void> (*Parse)(std::string_view json);
};

/// Fetches configuration items from the content server, and keeps the latest of each type in a file.
class ConfigurationCache : public SharedObject {
 public:
  ConfigurationCache(std::filesystem::path persistentFilePath, Shared<IPreferences> preferences, TimeSpan fetchTimeout);

  /// The type is the game's own name for it, never a text from outside.
  std::string GetFilePath(const std::string& type) const { return _persistentFilePath / (type + ".json"); }
  /// None unless it was saved in this run.
  Shared<CdnConfiguration> GetCachedItem(const std::string& type) const { return _cachedItems.GetOrDefault(type); }
  /// True too when no hash was announced.
  static bool ValidateHash(const Text& backendHash, const std::string& clientHash);

  /// A failure is reported with the stage that it happened in.
  Task<Shared<CdnConfiguration>> DownloadAndCacheItems(ItemParser parser, Text sha256, Text url, std::string type,
                                                       std::stop_token cancellation = {});
  /// The hash of the file goes into the preferences, under its path.
  Task<> Save(std::string type, CdnConfigurationSaveObject saveObject);

  static void ReportUpdateConfigSuccess(const Text& type, const Text& url, const Text& sha256,
                                        int64_t downloadTimeMs = 0);
  static void ReportUpdateConfigError(const Text& type, const Text& url, const Text& failureReason,
                                      int64_t downloadTimeMs = 0);

 private:
  std::filesystem::path _persistentFilePath;
  Shared<IPreferences> _preferences;
  TimeSpan _fetchTimeout;
  OrderedMap<std::string, Shared<CdnConfiguration>> _cachedItems;
};

}  // namespace Corvane::Enterprise::CDN
