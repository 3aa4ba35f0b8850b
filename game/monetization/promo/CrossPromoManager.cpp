/*
 * Gets an offer's icon onto the disk, marks the offer ready and has the wall laid out again. A
 * failed download puts the offer on the retry list, a cancelled one doesn't.
 */
#include "game/monetization/promo/CrossPromoManager.h"

namespace Corvane::Enterprise {

Task<> CrossPromoManager::CacheOfferIconAsync(Shared<GameWallOfferExternalApp> offer) {
  const Text url = offer->GetIconUrl();
  if (url.IsNullOrEmpty() || _downloadManager->IsFileCachedOnDisk(url)) {
    offer->IsIconReady = true;
    co_return;
  }

  try {
    const Task<> download = _downloadManager->DownloadFileWithoutRead(url, /*forceDownload=*/false, {});
    co_await download;
  } catch (const OperationCancelled&) {
    co_return;
  } catch (...) {
    _offerIconRetryList.Add(offer);
    co_return;
  }
  // Must precede the new layout, which leaves out offers without a ready icon.
  offer->IsIconReady = true;
  _repository->RegenerateGameWallOffers();
  OnOfferUpdated.Raise(offer);
}

}  // namespace Corvane::Enterprise
