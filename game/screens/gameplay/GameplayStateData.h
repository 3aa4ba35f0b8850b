#pragma once

#include "engine/core/Ref.h"
#include "game/states/StateData.h"

namespace Corvane::World {

class PropCatalogEntry;

/// Which location to enter, and how.
struct GameplayStateData : StateData {
  explicit GameplayStateData(Ref<PropCatalogEntry> map = nullptr) : Map(map) {}

  Ref<PropCatalogEntry> Map;
  bool OpenCharacterTrayOnEnter = false;   // unless the first visit's scroll plays
  Ref<PropCatalogEntry> InterSceneOrigin;  // the location on the other side of the door; else none
};

}  // namespace Corvane::World
