#pragma once

#include "game/screens/trackers/PlayStateTracker.h"

namespace Corvane::World {

class WorldMapState;

/// Tells which buildings come into view, which place is chosen, and where the map is tapped.
class WorldMapStateTracker : public PlayStateTracker {
 public:
  explicit WorldMapStateTracker(Ref<WorldMapState> worldMapState);

  void Enable() override;

 protected:
  void PostTap(Ref<PropComponent> prop, Vector2 worldPosition) override;
};

}  // namespace Corvane::World
