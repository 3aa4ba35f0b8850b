#pragma once

#include "engine/json/JsonRecord.h"
#include "game/data/saved/SavedProp.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The saved state of one map.
struct SavedGame {
  Shared<SavedPropHolder> Map;  // holds the map's own prop
  float WorldCameraPositionX = 0;
  std::optional<float> DefaultCameraPositionX;  // authored; taken once, at the next entry
  Text AppVersion;                              // that wrote it

  template <class Json>
  void Members(Json& json) {
    json("m", Map)("wCPX", WorldCameraPositionX)("dCPX", DefaultCameraPositionX)("aV", AppVersion);
  }
};

}  // namespace Corvane::World
