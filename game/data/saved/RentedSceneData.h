#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A location that is rented for rewarded videos.
struct RentedSceneData {
  DateTime ExpirationTime;  // UTC
  int RentedSections = 0;   // one for each video

  template <class Json>
  void Members(Json& json) {
    json("eT", ExpirationTime)("rS", RentedSections);
  }
};

}  // namespace Corvane::World
