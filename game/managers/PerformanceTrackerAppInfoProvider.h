#pragma once

#include "game/analytics/performance/PerformanceEventSender.h"

namespace Corvane::World {

/// Tells the performance tracker which screens the state machine loads, and how long they take.
class PerformanceTrackerAppInfoProvider : public IPerformanceTrackerAppInfoProvider, public SharedObject {
 public:
  PerformanceTrackerAppInfoProvider();

  Text GetCurrentQuality() const override { return nullptr; }
};

}  // namespace Corvane::World
