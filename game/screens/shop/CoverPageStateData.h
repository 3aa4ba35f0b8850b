#pragma once

#include "game/states/StateData.h"

namespace Corvane::World {

/// Whether the cover page offers the subscription.
struct CoverPageStateData : StateData {
  explicit CoverPageStateData(bool showSubscription) : ShowSubscription(showSubscription) {}

  const bool ShowSubscription;
};

}  // namespace Corvane::World
