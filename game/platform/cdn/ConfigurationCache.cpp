/*
 * Fetches one item, parses it on the pool, compares its hash and stores it in memory and on disk.
 * Save writes the file first and then records its checksum in the preferences. A failed stage is
 * posted as one error event and thrown on to the caller, while a cancellation is thrown on without
 * an event.
 */
#include "game/platform/cdn/ConfigurationCache.h"

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/json/Json.h"
#include "game/platform/events/ServiceEvents.h"
#include "game/platform/http/ThreadedHttpRequest.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/util/CryptoUtils.h"

namespace Corvane::Enterprise::CDN {

ConfigurationCache::ConfigurationCache(std::filesystem::path persistentFilePath, Shared<IPreferences> preferences,
                                       TimeSpan fetchTimeout)
    : _persistentFilePath(std::move(persistentFilePath)),
      _preferences(std::move(preferences)),
      _fetchTimeout(fetchTimeout) {}

bool ConfigurationCache::ValidateHash(const Text& backendHash, const std::string& clientHash) {
  // An item listed without a hash passes; otherwise letter case doesn't count, so "AB12" matches
  // "ab12".
  return backendHash.IsNullOrEmpty() || ToLowerAscii(*backendHash) == ToLowerAscii(clientHash);
}

// The parameters are taken by value because the coroutine runs on after the caller's temporaries
// are gone.
Task<Shared<CdnConfiguration>> ConfigurationCache::DownloadAndCacheItems(ItemParser parser, Text sha256, Text url,
                                                                         std::string type,
                                                                         std::stop_token cancellation) {
  // Each stage sets its text before it starts, and the last catch reports whichever text is
  // current.
  std::string failure = "Error downloading and caching";  // what is told if the present stage fails
  int64_t downloadTimeMs = 0;
  try {
    const auto request = MakeShared<ThreadedHttpRequest>(*url, AppPlugin::GetUserAgentName(), _fetchTimeout, nullptr);

    failure = "Error downloading add-ons!";
    const double start = Clock::GetRealTime();
    const Task<std::string> fetching = request->StartCheckResponse(cancellation);
    const std::string bytes = co_await fetching;
    // Cut to whole milliseconds: 0.2509 s gives 250. It stays 0 in the report if the download
    // itself fails.
    downloadTimeMs = static_cast<int64_t>((Clock::GetRealTime() - start) * 1000);

    failure = "JSON Parse failed!";
    const auto parsing = OnPool([parser, bytes] { return parser.Parse(bytes); });
    const std::shared_ptr<void> parsed = co_await parsing;
    // The pool isn't given the token, so a cancellation during the parse is noticed here, before
    // anything is stored. Later stages don't look at it.
    ThrowIfCancelled(cancellation);

    const std::string computed = CryptoUtils::ComputeSha256(bytes);
    failure = Format("Sha mismatch computed_sha256 {0} != grid_sha256 {1}", computed, sha256);
    if (!ValidateHash(sha256, computed)) throw InvalidDataError("Invalid hash");

    failure = "Error saving items to disk";
    const Task<> saving = Save(type, {url, computed, bytes, parsed});
    co_await saving;
    co_return MakeShared<CdnConfiguration>(CdnConfiguration{url, computed, parsed});
  } catch (const OperationCancelled&) {
    throw;
  } catch (...) {
    ReportUpdateConfigError(type, url, failure, downloadTimeMs);
    throw;
  }
}

Task<> ConfigurationCache::Save(std::string type, CdnConfigurationSaveObject saveObject) {
  const CdnConfiguration item{saveObject.Url, saveObject.Check, saveObject.JsonObject};
  // Later lookups in memory get this item without waiting for the disk.
  _cachedItems.Set(type, MakeShared<CdnConfiguration>(item));

  const std::string path = GetFilePath(type);
  const std::string json = ToJson(saveObject);
  const Task<> writing = OnPool([path, json] { WriteFile(path, json); });
  co_await writing;
  // This is the checksum of the file's text, not of the downloaded bytes, and its key is the path.
  // It follows the write, so a write that throws leaves the former checksum in place.
  _preferences->Set(path, Text(CryptoUtils::ComputeSha256(json)));
  _preferences->Save();
}

void ConfigurationCache::ReportUpdateConfigSuccess(const Text& type, const Text& url, const Text& sha256,
                                                   int64_t downloadTimeMs) {
  // A missing type or URL is posted as the word "null"; the hash is passed on as it is.
  CdnConfigSuccess::Create(downloadTimeMs, type ? type : "null", url ? url : "null", sha256).Post();
}

void ConfigurationCache::ReportUpdateConfigError(const Text& type, const Text& url, const Text& failureReason,
                                                 int64_t downloadTimeMs) {
  CdnConfigError::Create(downloadTimeMs, type ? type : "null", url ? url : "null", failureReason).Post();
}

}  // namespace Corvane::Enterprise::CDN
