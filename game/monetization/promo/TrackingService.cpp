/*
 * Collects impressions and posts them as one JSON list, while clicks go out singly and at once. A
 * batch counts as sent only after its post has succeeded; on failure it returns to the waiting
 * ones and the caller gets the exception.
 */
#include "game/monetization/promo/TrackingService.h"

#include "engine/device/WebRequest.h"
#include "engine/json/Json.h"
#include "game/serialization/GameWallRecords.h"

namespace Corvane::Enterprise {

Task<> TrackingService::FlushImpressions(Text url) {
  if (_batchedImpressions.IsEmpty() || url.IsNullOrEmpty()) co_return;
  const List<Shared<PromoOfferEventData>> batch = _batchedImpressions.Clone();
  _batchedImpressions.Clear();  // so that a second flush doesn't post them too

  List<GameWallImpressionData> records;
  for (auto impression : batch) {
    // Other offers give no record, yet move to the sent ones with their batch.
    const auto offer = impression->Offer.As<GameWallCrossPromoOffer>();
    if (offer) records.Add(GameWallImpressionData::Of(*offer, impression->RowIndex, impression->ColumnIndex));
  }

  try {
    if (!records.IsEmpty()) {
      const WebRequest request(
          {.Url = *url, .Body = ToJson(records), .Headers = {{"Content-Type", "application/json"}}});
      const Task<> posting = request.GetTask();
      co_await posting;
    }
  } catch (...) {
    // Going backwards keeps the order: with A, B failed and C added meanwhile, the result is A, B,
    // C.
    for (auto impression : batch.Backwards()) _batchedImpressions.Insert(0, impression);
    throw;
  }
  _sentImpressions.AddRange(batch);
}

Task<> TrackingService::TrackClick(Text url) {
  const WebRequest request({.Url = *url});
  const Task<> getting = request.GetTask();
  co_await getting;
}

}  // namespace Corvane::Enterprise
