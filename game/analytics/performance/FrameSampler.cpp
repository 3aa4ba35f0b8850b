/*
 * Counts frame times in a fixed histogram and computes its statistics from the counters alone, so
 * memory stays the same however long a run lasts. Start clears the counters, RecordFrameTime fills
 * them, and the getters walk them in milliseconds and return seconds or per cent. Stop leaves the
 * counters alone, so results can be read until the next Start.
 */
#include "game/analytics/performance/FrameSampler.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Errors.h"
#include "engine/math/Math.h"

namespace Corvane::Enterprise {

void FrameSampler::Start() {
  _isRunning = true;
  _sampleCount = 0;
  _buckets.fill(0);
}

void FrameSampler::RecordFrameTime(float deltaTime) {
  if (!_isRunning) throw InvalidOperationError("Must be between Start/Stop pair");

  // The clamp keeps the index inside the array: 9.99 s gives 99900 tenths and bucket 2000 + 999,
  // the last one. A frame of 0.25 s gives 2500 tenths and bucket 1000 + 250, which reads back as
  // 250 ms.
  const int tenths = CeilToInt(Clamp(deltaTime, 0, MaxRecordedValue) * 10000.0f);  // of a millisecond
  ++_buckets[tenths <= 999    ? tenths
             : tenths <= 9999 ? BucketsPerStep + tenths / 10
                              : 2 * BucketsPerStep + tenths / 100];
  ++_sampleCount;
}

// Undoes the index: the quotient picks the step, the remainder counts the steps. Times rise with
// the index among the buckets in use, which GetMillisecondsAtRank relies on.
float FrameSampler::GetMilliseconds(int bucket) {
  constexpr float steps[] = {0.1f, 1, 10};
  return static_cast<float>(bucket % BucketsPerStep) * steps[bucket / BucketsPerStep];
}

template <class Function>
float FrameSampler::Sum(Function function) const {
  float sum = 0;
  for (int bucket = 0; bucket < std::ssize(_buckets); ++bucket) {
    if (_buckets[bucket] > 0) sum += static_cast<float>(_buckets[bucket]) * function(GetMilliseconds(bucket));
  }
  return sum;
}

// Divides by the sample count, so callers must rule out zero first.
float FrameSampler::GetAverageMilliseconds() const {
  return Sum([](float time) { return time; }) / static_cast<float>(_sampleCount);
}

// The rank counts from 0 in order of time. Each bucket's count is taken off until the rank falls
// below zero.
float FrameSampler::GetMillisecondsAtRank(int rank) const {
  int bucket = 0;
  while (bucket + 1 < std::ssize(_buckets) && (rank -= _buckets[bucket]) >= 0) ++bucket;
  return GetMilliseconds(bucket);
}

float FrameSampler::GetAverageFrameLength() const { return _sampleCount == 0 ? 0 : GetAverageMilliseconds() / 1000; }

float FrameSampler::GetMedian() const {
  if (_sampleCount == 0) return -1;
  // With 4 samples the ranks are 1 and 2; with 5 both are 2, so the middle one is averaged with
  // itself.
  return (GetMillisecondsAtRank((_sampleCount - 1) / 2) + GetMillisecondsAtRank(_sampleCount / 2)) / 2 / 1000;
}

float FrameSampler::GetFrameLengthError() const {
  if (_sampleCount == 0) return -1;

  const float mean = GetAverageMilliseconds();
  const float meanSquare = Sum([](float time) { return time * time; }) / static_cast<float>(_sampleCount);
  // Rounding can push the difference slightly below zero when all times are alike, and the root
  // would then be NaN.
  return std::sqrt(std::max(0.0f, meanSquare - mean * mean)) / 1000;
}

float FrameSampler::GetHitchPercentage(float hitchDeviationInPercent) const {
  if (_sampleCount == 0) return -1;

  // With a deviation of 50 and an average of 20 ms, only frames above 30 ms count.
  const float threshold = (hitchDeviationInPercent / 100 + 1) * GetAverageMilliseconds();
  return 100 * Sum([threshold](float time) { return time > threshold ? 1.0f : 0.0f; }) /
         static_cast<float>(_sampleCount);
}

}  // namespace Corvane::Enterprise
