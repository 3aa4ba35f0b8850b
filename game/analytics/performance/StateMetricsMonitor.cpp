/*
 * Samples frames and memory while a screen is the topmost and sends one event when that ends.
 * ScreenWillChange may stop the sampling early; ScreenDidChange stops it if it still runs, stores
 * the new name and starts the next, and Update feeds the sampler in between. The stored names must
 * stay as they were until the report is out, since it takes the screen's name from them.
 */
#include "game/analytics/performance/StateMetricsMonitor.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace Corvane::Enterprise {

StateMetricsMonitor::Reading StateMetricsMonitor::Read(bool includeSwapIn) {
  return {MemoryUtils::GetProcessMemoryInfo(includeSwapIn), MemoryUtils::GetSystemMemoryInfo()};
}

// Layer 0 is also the answer when no layer has a name.
int StateMetricsMonitor::GetTopMostLayer() const {
  int layer = MaxSupportedScreenLayers - 1;
  while (layer > 0 && !_screenLayerCurrentStates[layer]) --layer;
  return layer;
}

void StateMetricsMonitor::ScreenWillChange(const Text& toScreenName, int screenLayerIndex) {
  const int top = GetTopMostLayer();
  // With layer 2 on top, a change in layer 2 or a named screen in layer 4 stops the sampling; an
  // absent name in layer 4 doesn't.
  if (screenLayerIndex == top || (toScreenName && top < screenLayerIndex)) StopAndReport();
}

void StateMetricsMonitor::ScreenDidChange(const Text& toScreenName, int screenLayerIndex) {
  StopAndReport();
  // Throws for an index outside 0 to 15.
  _screenLayerCurrentStates.at(screenLayerIndex) = toScreenName;
  _currentStateSampler.Start();

  // The closing reading of the last measurement opens this one, which saves a second reading.
  const Reading start = _endMemoryInfo ? *_endMemoryInfo : Read(/*includeSwapIn=*/true);
  _endMemoryInfo.reset();
  // The extremes start from real values; otherwise those of the previous screen would carry over.
  _memory = {start.Process.RealMemorySize, start.Process.VirtualMemorySize, start.System.FreeResidentMemorySize};
  _swapInSizeStart = start.Process.GetSwapInSize();
  _swapInSizeStartTime = Clock::GetRealTime();
}

void StateMetricsMonitor::Update(float deltaTime) {
  if (_currentStateSampler.IsRunning()) _currentStateSampler.RecordFrameTime(deltaTime);
  // After a reading at frame 1000 the next comes at frame 1301, since 1300 itself still returns.
  if (Clock::GetFrameCount() <= _nextFrameToMeasureMemory) return;

  if (_currentStateSampler.IsRunning()) KeepExtremes(Read(/*includeSwapIn=*/false));
  _nextFrameToMeasureMemory = Clock::GetFrameCount() + MemoryMeasurementIntervalInFrames;
}

void StateMetricsMonitor::KeepExtremes(const Reading& reading) {
  _memory.RealMemory = std::max(_memory.RealMemory, reading.Process.RealMemorySize);
  _memory.VirtualMemory = std::max(_memory.VirtualMemory, reading.Process.VirtualMemorySize);
  _memory.SystemFreeMemory = std::min(_memory.SystemFreeMemory, reading.System.FreeResidentMemorySize);
}

void StateMetricsMonitor::StopAndReport() {
  FrameSampler& frames = _currentStateSampler;
  if (!frames.IsRunning()) return;

  frames.Stop();
  // Read before the check for too few samples, because the next measurement begins with it even
  // when nothing is reported.
  _endMemoryInfo = Read(/*includeSwapIn=*/true);
  KeepExtremes(*_endMemoryInfo);
  _memory.SwapIn = GetSwapInRate(*_endMemoryInfo);
  if (frames.GetSampleCount() < FewestSamples) return;

  const PerformanceEventStats stats = {.Average = frames.GetAverageFrameLength() * 1000,
                                       .SamplesCount = frames.GetSampleCount(),
                                       .Median = frames.GetMedian() * 1000,
                                       .HitchesLowCutoff30 = frames.GetHitchPercentage(30),
                                       .HitchesHighCutoff70 = frames.GetHitchPercentage(70),
                                       .StandardDeviation = frames.GetFrameLengthError() * 1000};
  _sender.AddStateEvent(_screenLayerCurrentStates[GetTopMostLayer()], stats, _memory);
}

int64_t StateMetricsMonitor::GetSwapInRate(const Reading& end) const {
  // A negative size at either end gives -1 instead of a rate. Otherwise it is the growth per
  // second: from 3000 to 9000 in 4 seconds gives 1500.
  if (_swapInSizeStart < 0 || end.Process.GetSwapInSize() < 0) return -1;

  const auto seconds = static_cast<float>(Clock::GetRealTime() - _swapInSizeStartTime);
  return static_cast<int64_t>(static_cast<float>(end.Process.GetSwapInSize() - _swapInSizeStart) /
                              (seconds == 0 ? 1 : seconds));
}

}  // namespace Corvane::Enterprise
