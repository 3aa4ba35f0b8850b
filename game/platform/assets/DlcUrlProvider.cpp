/*
 * Builds the web address of a downloadable file from a host, a storage key and the file's hash.
 * The two hosts are shared state of this file, which the command-line options overwrite and a
 * reset of the game restores.
 */
#include "game/platform/assets/DlcUrlProvider.h"

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/run/CommandLine.h"

namespace Corvane::Enterprise {

namespace {

/// Until they are set, they lead nowhere.
struct ContentHosts {
  std::string Test = "https://test.content.invalid";
  std::string Production = "https://content.invalid";
} contentHosts;

const CommandLineOption testContentHostOption("--test-content-host", "URL",
                                              "where debug and production builds download content",
                                              [](const std::string& url) { contentHosts.Test = url; });
const CommandLineOption contentHostOption("--content-host", "URL", "where release builds download content",
                                          [](const std::string& url) { contentHosts.Production = url; });

}  // namespace

// The hosts are copied, so the options must have been read by now; a later change does not reach
// this provider.
DlcUrlProviderCdnDefault::DlcUrlProviderCdnDefault()
    : DlcUrlProviderCdnDefault(contentHosts.Test, contentHosts.Production) {}

DlcUrlProviderCdnDefault::DlcUrlProviderCdnDefault(std::string testHost, std::string productionHost)
    : _testHost(std::move(testHost)), _productionHost(std::move(productionHost)) {}

std::string DlcUrlProviderCdnDefault::GetBaseUrl(DlcBuildType dlcBuildType) const {
  switch (dlcBuildType) {
    case DlcBuildType::Debug:
    case DlcBuildType::Production:
      return _testHost;
    case DlcBuildType::Release:
      return _productionHost;
  }
  // Reached only by a value that has no case above, such as a newly added build type.
  throw InvalidOperationError(Format("Unhandled DLC build type {0}.", dlcBuildType));
}

std::string DlcUrlProviderCdnDefault::GetUrl(const std::string&, const std::string& storageKey,
                                             const std::string& bundleHash, DlcBuildType dlcBuildType) const {
  // The bundle name plays no part: key k1 and hash ab12 give the host followed by /k1/ab12.
  return GetBaseUrl(dlcBuildType) + "/" + storageKey + "/" + bundleHash;
}

ON_RESET(Game, [] { contentHosts = {}; })

}  // namespace Corvane::Enterprise
