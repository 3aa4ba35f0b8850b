/*
 * Draws repeatable numbers from one 64-bit counter. The static functions share `gameChance`, and
 * each draw moves it on, so adding or reordering draws changes what later ones give for the same
 * seed.
 */
#include "engine/math/Random.h"

#include "engine/core/Frame.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

RandomSequence gameChance(1);
ON_RESET(Engine, [] { Random::Seed(1); })

}  // namespace

// SplitMix64: a counter, stirred.
uint64_t RandomSequence::NextBits() {
  uint64_t bits = _state += 0x9E3779B97F4A7C15;
  bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
  return bits ^ bits >> 31;
}

// Keeps the top 24 bits, which a float holds exactly; dividing by their largest value makes 1
// possible.
float RandomSequence::Value() { return static_cast<float>(NextBits() >> 40) / 0xFFFFFF; }

int RandomSequence::Below(int count) { return count > 0 ? static_cast<int>(NextBits() % count) : 0; }

void Random::Seed(uint64_t seed) { gameChance = RandomSequence(seed); }

float Random::Value() { return gameChance.Value(); }

float Random::Range(float min, float max) { return std::lerp(min, max, Value()); }

int Random::Below(int count) { return gameChance.Below(count); }

int Random::RangeInt(int min, int end) {
  // The full span of `int` is 4294967295, too much for an `int`.
  const int64_t count = int64_t{end} - min;
  return count > 0 ? static_cast<int>(min + static_cast<int64_t>(gameChance.NextBits() % count)) : min;
}

Vector2 Random::InsideUnitDisc() {
  // Without the root, points would crowd the centre: a quarter of the area lies within radius 0.5,
  // the root of 0.25.
  const float radius = std::sqrt(Value());
  return Rotated({radius, 0}, Value() * 360);
}

Guid Random::NewGuid() {
  // Marked as version 4, variant 1: made by chance.
  const uint64_t high = (gameChance.NextBits() & ~uint64_t{0xF000}) | 0x4000;
  return {high, gameChance.NextBits() >> 2 | uint64_t{1} << 63};
}

}  // namespace Engine
