/*
 * Keeps keys sorted by time and runs a cubic between the two around the time asked for. Keys enter
 * through `AddKey`, and the search it shares with `Evaluate` works only while that order holds.
 */
#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>

namespace Engine {

Curve::Curve(std::vector<CurveKey> keys) {
  _keys.reserve(keys.size());
  for (const CurveKey& key : keys) AddKey(key);
}

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
  const float slope = startTime == endTime ? 0 : (endValue - startValue) / (endTime - startTime);
  return Curve({{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}});
}

// Both tangents stay at 0, so the curve is level at each end.
Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
  return Curve({CurveKey{startTime, startValue}, CurveKey{endTime, endValue}});
}

Curve Curve::Constant(float startTime, float endTime, float value) { return Linear(startTime, value, endTime, value); }

float Curve::Evaluate(float time) const {
  if (_keys.empty()) return 0;

  const auto after = FirstKeyAfter(time);
  if (after == _keys.begin()) return _keys.front().Value;
  if (after == _keys.end()) return _keys.back().Value;

  // Here `from.Time <= time < to.Time`, so the duration is above zero even when other keys share a
  // time.
  const CurveKey& from = after[-1];
  const CurveKey& to = *after;
  if (std::isinf(from.OutTangent) || std::isinf(to.InTangent)) return from.Value;

  // The cubic that meets both keys with their slopes.
  const float duration = to.Time - from.Time;
  const float t = (time - from.Time) / duration;
  // Adds the slopes without moving the ends, as it is 0 where `t` is 0 or 1.
  const float bend = t * (1 - t) * duration * ((1 - t) * from.OutTangent - t * to.InTangent);
  return from.Value + (to.Value - from.Value) * t * t * (3 - 2 * t) + bend;
}

// A key goes behind those of equal time, so at exactly that time the one added last counts.
void Curve::AddKey(const CurveKey& key) { _keys.insert(FirstKeyAfter(key.Time), key); }

std::vector<CurveKey>::const_iterator Curve::FirstKeyAfter(float time) const {
  return std::partition_point(_keys.begin(), _keys.end(), [time](const CurveKey& key) { return key.Time <= time; });
}

}  // namespace Engine
