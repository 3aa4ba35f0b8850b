#pragma once

#include "engine/core/Shared.h"
#include "game/platform/cdn/IDownloadManager.h"

namespace Corvane::Enterprise {

/// Base of the managers that fetch their pictures ahead, and note which they didn't get.
class PromoFileManager : public SharedObject {
 public:
  explicit PromoFileManager(Shared<IDownloadManager> downloadManager) : _downloadManager(std::move(downloadManager)) {}

  /// Never fails.
  Task<> DownloadFileAsync(Text url);
  ReadOnlyList<Text> GetDownloadFileRetryUrls() const { return _downloadFileRetryUrls; }

 protected:
  Shared<IDownloadManager> _downloadManager;

 private:
  List<Text> _downloadFileRetryUrls;
};

/// Fetches the previews of the video gallery.
class CinemaVideoGalleryManager : public PromoFileManager {
 public:
  using PromoFileManager::PromoFileManager;
};

/// Fetches the pictures of notification banners.
class NotificationBannerManager : public PromoFileManager {
 public:
  using PromoFileManager::PromoFileManager;
};

}  // namespace Corvane::Enterprise
