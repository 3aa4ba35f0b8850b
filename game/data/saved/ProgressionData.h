#pragma once

#include "engine/json/JsonRecord.h"
#include "game/data/saved/IdSet.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// How far the player has come through the segments of content.
struct ProgressionData {
  int CurrentSegmentIndex = 0;  // the largest int once all is unlocked
  IdSet NewUnlockedMapsToAnimate;
  IdSet NewPurchasedMaps;  // one that no segment so far lists moves the progression on
  int CurrentSegmentSceneVisits = 0;
  int CurrentSegmentSessionsPlayed = 0;
  std::optional<int64_t> CurrentSegmentStartDateTicks;    // local midnight; absent: the day of the first start
  int LastProcessedUnlockedMapsSegmentIndex = -1;         // the maps up to this segment are unlocked
  OrderedMap<int64_t, float> MoneySpentByTimeOfPurchase;  // by ticks of the local clock
  int IapCountAvailableForSegmentProgressionUse = 0;      // purchases that no segment has used up

  template <class Json>
  void Members(Json& json) {
    json("cSI", CurrentSegmentIndex)("nUMTA", NewUnlockedMapsToAnimate)("nPM", NewPurchasedMaps);
    json("cSSV", CurrentSegmentSceneVisits)("cSSP", CurrentSegmentSessionsPlayed);
    json("cSSD", CurrentSegmentStartDateTicks)("lUMSP", LastProcessedUnlockedMapsSegmentIndex);
    json("tOP", MoneySpentByTimeOfPurchase)("iCA", IapCountAvailableForSegmentProgressionUse);
  }
};

}  // namespace Corvane::World
