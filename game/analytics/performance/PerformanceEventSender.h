#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

struct DeviceInfo;
struct PerformanceData;

/// What the reports need to know of the game.
class IPerformanceTrackerAppInfoProvider {
 public:
  virtual ~IPerformanceTrackerAppInfoProvider() = default;

  virtual Text GetCurrentQuality() const = 0;
};

/// Of times in milliseconds; hitches are per cent of the samples. One measured time needs only its `Average`.
struct PerformanceEventStats {
  float Average = 0;
  int SamplesCount = 1;
  std::optional<float> Median;
  float HitchesLowCutoff30 = 0;
  float HitchesHighCutoff70 = 0;
  float StandardDeviation = 0;
};

/// In bytes; -1 for what is unknown.
struct MemoryStats {
  int64_t RealMemory = -1;
  int64_t VirtualMemory = -1;
  int64_t SystemFreeMemory = -1;
  int64_t SwapIn = -1;  // a second
};

/// Turns measurements into events. They are dropped unless the remote configuration asks for their group.
class PerformanceEventSender {
 public:
  explicit PerformanceEventSender(Shared<IPerformanceTrackerAppInfoProvider> appInfoProvider)
      : _appInfoProvider(std::move(appInfoProvider)) {}

  static bool IsPerformanceGroupEnabled();

  void AddAppLoadingEvent(const Text& state, const PerformanceEventStats& stats, bool isFirstSession) const;
  void AddTransitionEvent(const Text& state, const PerformanceEventStats& stats) const;
  void AddStateEvent(const Text& id, const PerformanceEventStats& fpsStats, const MemoryStats& memoryStats) const;
  static void AddDeviceInfoEvent(const DeviceInfo& deviceInfo);

 private:
  void Fill(PerformanceData& data, const PerformanceEventStats& stats) const;

  Shared<IPerformanceTrackerAppInfoProvider> _appInfoProvider;
};

}  // namespace Corvane::Enterprise
