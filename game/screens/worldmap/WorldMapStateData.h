#pragma once

#include "engine/core/Text.h"
#include "game/states/StateData.h"

namespace Corvane::World {

/// How the world map is entered: out of a location, or only to open a dialog that a link has asked for.
struct WorldMapStateData : StateData {
  explicit WorldMapStateData(Text lastMapId) : LastMapId(std::move(lastMapId)) {}
  WorldMapStateData(Text lastMapId, uint32_t stateToEnter, Shared<StateData> stateToEnterData)
      : LastMapId(std::move(lastMapId)),
        DeepLinkEnter(true),
        DeepLinkStateToEnter(stateToEnter),
        DeepLinkStateToEnterData(std::move(stateToEnterData)) {}

  Text LastMapId;  // the camera comes out of its building
  bool DeepLinkEnter = false;
  uint32_t DeepLinkStateToEnter = 0;
  Shared<StateData> DeepLinkStateToEnterData;
};

}  // namespace Corvane::World
