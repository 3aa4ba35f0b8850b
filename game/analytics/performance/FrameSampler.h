#pragma once

#include <array>

#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Statistics of frame times, out of fixed counters: in steps of 0.1 ms below 100 ms, of 1 ms below a second, and of
/// 10 ms above. Times are seconds. All of it is computed in 32 bits, as the reports' buckets are.
class FrameSampler {
 public:
  static constexpr float MaxRecordedValue = 9.99f;

  /// Forgets all samples.
  void Start();
  void Stop() { _isRunning = false; }
  bool IsRunning() const { return _isRunning; }

  /// Rounded up to its step. Throws InvalidOperationError unless it is running.
  void RecordFrameTime(float deltaTime);
  int GetSampleCount() const { return _sampleCount; }

  /// 0 without samples.
  float GetAverageFrameLength() const;
  // These are -1 without samples.
  float GetMedian() const;
  /// The standard deviation.
  float GetFrameLengthError() const;
  /// Of the frames that took so many per cent longer than the average, and more.
  float GetHitchPercentage(float hitchDeviationInPercent) const;

 private:
  static constexpr int BucketsPerStep = 1000;

  static float GetMilliseconds(int bucket);
  /// Of a function of the milliseconds, over all samples.
  template <class Function>
  float Sum(Function function) const;
  float GetAverageMilliseconds() const;
  float GetMillisecondsAtRank(int rank) const;

  std::array<int, 3 * BucketsPerStep> _buckets{};  // the finest steps first
  int _sampleCount = 0;
  bool _isRunning = false;
};

}  // namespace Corvane::Enterprise
