#pragma once

#include <array>

#include "game/analytics/performance/FrameSampler.h"
#include "game/analytics/performance/MemoryUtils.h"
#include "game/analytics/performance/PerformanceEventSender.h"

namespace Corvane::Enterprise {

/// Measures frames and memory for as long as one screen is the topmost, and reports them when that ends.
class StateMetricsMonitor {
 public:
  explicit StateMetricsMonitor(PerformanceEventSender sender) : _sender(std::move(sender)) {}

  /// One that opens below the topmost ends nothing yet.
  void ScreenWillChange(const Text& toScreenName, int screenLayerIndex);
  /// The name is absent for a layer that shows nothing now.
  void ScreenDidChange(const Text& toScreenName, int screenLayerIndex);
  void Update(float deltaTime);

 private:
  struct Reading {
    ProcessMemoryInfo Process;
    SystemMemoryInfo System;
  };

  static constexpr int MemoryMeasurementIntervalInFrames = 300;
  static constexpr int MaxSupportedScreenLayers = 16;
  static constexpr int FewestSamples = 3;

  static Reading Read(bool includeSwapIn);
  int GetTopMostLayer() const;
  void KeepExtremes(const Reading& reading);
  void StopAndReport();
  int64_t GetSwapInRate(const Reading& end) const;

  PerformanceEventSender _sender;
  FrameSampler _currentStateSampler;
  std::array<Text, MaxSupportedScreenLayers> _screenLayerCurrentStates;
  int _nextFrameToMeasureMemory = -1;
  MemoryStats _memory;  // the most that the process had, and the least that the system had left
  int64_t _swapInSizeStart = -1;
  double _swapInSizeStartTime = 0;
  std::optional<Reading> _endMemoryInfo;  // the next measurement begins with it
};

}  // namespace Corvane::Enterprise
