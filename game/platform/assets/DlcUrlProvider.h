#pragma once

#include <string>

#include "engine/assets/AssetCatalog.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Knows where downloadable files lie on the web.
class DlcUrlProviderBase {
 public:
  virtual ~DlcUrlProviderBase() = default;

  virtual std::string GetBaseUrl(DlcBuildType dlcBuildType) const = 0;
  virtual std::string GetUrl(const std::string& bundleName, const std::string& storageKey,
                             const std::string& bundleHash, DlcBuildType dlcBuildType) const = 0;
};

/// The content server, which names each file by its hash, in the folder of its build.
class DlcUrlProviderCdnDefault : public DlcUrlProviderBase {
 public:
  /// With the hosts of the options --test-content-host and --content-host.
  DlcUrlProviderCdnDefault();
  DlcUrlProviderCdnDefault(std::string testHost, std::string productionHost);

  /// Only a release build asks the production host.
  std::string GetBaseUrl(DlcBuildType dlcBuildType) const override;
  std::string GetUrl(const std::string& bundleName, const std::string& storageKey, const std::string& bundleHash,
                     DlcBuildType dlcBuildType) const override;

 private:
  std::string _testHost;
  std::string _productionHost;
};

}  // namespace Corvane::Enterprise
