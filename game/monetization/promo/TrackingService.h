#pragma once

#include "engine/core/Task.h"
#include "game/serialization/PromoOffer.h"

namespace Corvane::Enterprise {

/// An offer, and where on its surface it was seen.
struct PromoOfferEventData {
  Shared<PromoOffer> Offer;
  int RowIndex = 0;
  int ColumnIndex = 0;
};

/// Tells the promotion server what was seen and tapped. Its answers are not looked at.
class TrackingService : public SharedObject {
 public:
  void BatchImpression(Shared<PromoOfferEventData> impression) { _batchedImpressions.Add(std::move(impression)); }
  ReadOnlyList<Shared<PromoOfferEventData>> GetBatchedImpressions() const { return _batchedImpressions; }
  ReadOnlyList<Shared<PromoOfferEventData>> GetSentImpressions() const { return _sentImpressions; }

  /// Posts those of promoted applications. What is batched while it waits stays for the next time.
  Task<> FlushImpressions(Text url);
  static Task<> TrackClick(Text url);

 private:
  List<Shared<PromoOfferEventData>> _batchedImpressions;
  List<Shared<PromoOfferEventData>> _sentImpressions;
};

}  // namespace Corvane::Enterprise
