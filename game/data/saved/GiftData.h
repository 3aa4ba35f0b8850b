#pragma once

#include "engine/json/JsonRecord.h"
#include "game/data/saved/IdSet.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The daily gifts that were claimed, in their order.
struct DailyGiftsData {
  DateTime LastDailyGiftClaimTime;  // local
  List<Text> ClaimedDailyGiftIds;

  template <class Json>
  void Members(Json& json) {
    json("lGCT", LastDailyGiftClaimTime)("cG", ClaimedDailyGiftIds);
  }
};

/// Of versions before 1.3.0, in which the welcome gift became a limited-time gift.
struct WelcomeGiftData {
  bool WelcomeGiftClaimed = false;

  template <class Json>
  void Members(Json& json) {
    json("wGC", WelcomeGiftClaimed);
  }
};

/// The limited-time gifts that were claimed.
struct LimitedTimeGiftData {
  IdSet ClaimedLimitedTimeGifts;

  template <class Json>
  void Members(Json& json) {
    json("cLTG", ClaimedLimitedTimeGifts);
  }
};

/// The gift wrapping of a building on the world map.
struct GiftBuildingData {
  bool WasUnwrapped = false;

  template <class Json>
  void Members(Json& json) {
    json("wU", WasUnwrapped);
  }
};

}  // namespace Corvane::World
