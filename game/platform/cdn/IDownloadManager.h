#pragma once

#include <stop_token>

#include "engine/core/Task.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A cache of remote files, as those see it who fetch ahead.
class IDownloadManager {
 public:
  virtual ~IDownloadManager() = default;

  virtual bool IsFileCachedOnDisk(const Text& url) const = 0;
  /// Ends when the file is in the cache.
  virtual Task<> DownloadFileWithoutRead(Text url, bool forceDownload, std::stop_token cancellation) = 0;
};

}  // namespace Corvane::Enterprise
