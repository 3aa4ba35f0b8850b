#pragma once

#include <vector>

namespace Engine {

/// A point of a curve. Tangents are slopes, in value per time; an infinite one holds the earlier value as a step.
struct CurveKey {
  float Time = 0;
  float Value = 0;
  float InTangent = 0;
  float OutTangent = 0;

  bool operator==(const CurveKey&) const = default;
};

/// A value over time, running smoothly through its keys. Before the first and after the last key it stays.
class Curve {
 public:
  Curve() = default;
  /// The keys may come in any order.
  explicit Curve(std::vector<CurveKey> keys);

  static Curve Linear(float startTime, float startValue, float endTime, float endValue);
  static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);
  static Curve Constant(float startTime, float endTime, float value);

  /// 0 for a curve without keys.
  float Evaluate(float time) const;

  void AddKey(const CurveKey& key);
  /// In the order of time.
  const std::vector<CurveKey>& GetKeys() const { return _keys; }
  bool IsEmpty() const { return _keys.empty(); }
  float GetEndTime() const { return _keys.empty() ? 0 : _keys.back().Time; }

  bool operator==(const Curve&) const = default;

 private:
  std::vector<CurveKey>::const_iterator FirstKeyAfter(float time) const;

  std::vector<CurveKey> _keys;
};

}  // namespace Engine
