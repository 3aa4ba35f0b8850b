#pragma once

#include <filesystem>
#include <string>

#include "engine/assets/AssetCatalog.h"
#include "game/platform/assets/DownloadTracker.h"

namespace Corvane::Enterprise {

class AssetManager;
class DlcUrlProviderBase;

/// Fetches downloadable files. A failure never throws: it is told to the trackers.
class IDlcDownloader {
 public:
  virtual ~IDlcDownloader() = default;

  /// Once a frame.
  virtual void Update() = 0;
  /// The operation succeeds only when the file in its place has the hash of `dlcDetails`.
  virtual Shared<IDownloadOperation> DownloadSingleDlc(const std::string& dlcBundle, const DlcDetails& dlcDetails,
                                                       const DlcUrlProviderBase& dlcUrlProvider,
                                                       Shared<DownloadTracker> tracker,
                                                       const AssetManager& assetManager) = 0;
  virtual std::filesystem::path GetDlcPath(const std::string& dlcBundle) const = 0;
  virtual void DeleteDlcBundle(const std::string& dlcBundle) = 0;
};

}  // namespace Corvane::Enterprise
