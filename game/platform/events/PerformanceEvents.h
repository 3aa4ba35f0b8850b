#pragma once

// The events that tell how well the game runs on a device.

#include "game/platform/events/BqEvent.h"
#include "game/serialization/PerformanceRecords.h"

namespace Corvane::Enterprise {

BQ_EVENT(PerformanceAppLoadingTime, "performance", "app-loading-time", OnDemand, P1(StateId),
         Data(AppLoadingPerformanceData));
BQ_EVENT(PerformanceDeviceInfo, "performance", "device-info", OnDemand, Data(DeviceInfoData));
BQ_EVENT(PerformancePerformanceTest, "performance", "performance-test", OnDemand, P1(DM), P2(QS));
BQ_EVENT(PerformanceState, "performance", "state", OnDemand, P1(StateId), Data(StatePerformanceData));
BQ_EVENT(PerformanceTransition, "performance", "transition", OnDemand, P1(StateId), Data(PerformanceData));

}  // namespace Corvane::Enterprise
