/*
 * Fetches a file ahead of its use and absorbs the failure: a cancelled download is forgotten, any
 * other failure leaves the url for a retry.
 */
#include "game/monetization/promo/PromoFileManager.h"

namespace Corvane::Enterprise {

Task<> PromoFileManager::DownloadFileAsync(Text url) {
  if (url.IsNullOrEmpty()) co_return;
  try {
    const Task<> download = _downloadManager->DownloadFileWithoutRead(url, /*forceDownload=*/false, {});
    co_await download;
  } catch (const OperationCancelled&) {
    // Nobody wants it any more.
  } catch (...) {
    _downloadFileRetryUrls.Add(url);
  }
}

}  // namespace Corvane::Enterprise
