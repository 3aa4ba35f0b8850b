#pragma once

#include "engine/core/Event.h"
#include "game/monetization/promo/PromoFileManager.h"
#include "game/monetization/promo/PromoOfferRepository.h"

namespace Corvane::Enterprise {

/// Fetches the icons of promoted applications: one comes onto the wall when its icon is there.
class CrossPromoManager : public PromoFileManager {
 public:
  /// After a download, when the wall has been laid out anew.
  Event<Shared<PromoOffer>> OnOfferUpdated;

  CrossPromoManager(Shared<IPromoOfferRepository> repository, Shared<IDownloadManager> downloadManager)
      : PromoFileManager(std::move(downloadManager)), _repository(std::move(repository)) {}

  Task<> CacheOfferIconAsync(Shared<GameWallOfferExternalApp> offer);
  ReadOnlyList<Shared<GameWallOfferExternalApp>> GetOfferIconRetryList() const { return _offerIconRetryList; }

 private:
  Shared<IPromoOfferRepository> _repository;
  List<Shared<GameWallOfferExternalApp>> _offerIconRetryList;
};

}  // namespace Corvane::Enterprise
