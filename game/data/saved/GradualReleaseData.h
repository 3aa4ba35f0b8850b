#pragma once

#include "engine/json/JsonRecord.h"
#include "game/data/saved/IdSet.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Maps and packs that are held back until an instant.
struct GradualReleasePartData {
  int64_t _startTimeMillis = 0;  // Unix milliseconds
  List<Text> _lockedMapsCatalogEntryIds = nullptr;
  List<Text> _lockedIapsSuffixes = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("sT", _startTimeMillis)("lMCEIDS", _lockedMapsCatalogEntryIds)("lIS", _lockedIapsSuffixes);
  }
};

/// The last release plan that the server sent, and what it has released.
struct GradualReleaseData {
  List<Shared<GradualReleasePartData>> LatestValidGradualReleaseParts;
  IdSet UnlockedMaps;  // catalog ids
  IdSet UnlockedIaps;  // pack suffixes
  IdSet NewUnlockedMapsToAnimate;

  template <class Json>
  void Members(Json& json) {
    json("lGRC", LatestValidGradualReleaseParts)("uGRIM", UnlockedMaps)("uGRIAPS", UnlockedIaps);
    json("nUMTA", NewUnlockedMapsToAnimate);
  }
};

}  // namespace Corvane::World
