#pragma once

#include <cstdint>

#include "engine/core/Guid.h"
#include "engine/math/Vector.h"

namespace Engine {

/// A sequence of chance that is the same on every machine for the same seed. Not for secrets.
class RandomSequence {
 public:
  explicit RandomSequence(uint64_t seed) : _state(seed) {}

  uint64_t NextBits();
  /// From 0 to 1, both included.
  float Value();
  /// From 0 to `count` - 1; 0 when there is nothing to choose from.
  int Below(int count);

 private:
  uint64_t _state;
};

/// The game's one source of chance, for the main thread.
class Random {
 public:
  static void Seed(uint64_t seed);

  /// From 0 to 1, both included.
  static float Value();
  /// Between the two, both included.
  static float Range(float min, float max);
  /// From 0 to `count` - 1; 0 when there is nothing to choose from.
  static int Below(int count);
  /// From `min` to `end` - 1; `min` when there is nothing to choose from.
  static int RangeInt(int min, int end);
  static Vector2 InsideUnitDisc();
  static Guid NewGuid();
};

}  // namespace Engine
