#pragma once

#include "engine/types/ValueForms.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A range from which a value is drawn. In content `[min, max]`, or one number for both.
class FloatRange {
 public:
  FloatRange() = default;
  FloatRange(float min, float max) : _min(min), _max(max) {}

  float GetMin() const { return _min; }
  float GetMax() const { return _max; }
  /// Both ends are included.
  float RandomValue() const;

 private:
  float _min = 0;
  float _max = 0;
};

void ReadContent(FloatRange& range, const JsonValue& json, ContentReader& reader);

}  // namespace Corvane::World
