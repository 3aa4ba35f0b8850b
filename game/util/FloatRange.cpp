/*
 * Draws a value between the two ends, and reads them from content as a Vector2: x is the minimum,
 * y the maximum.
 */
#include "game/util/FloatRange.h"

#include "engine/math/Random.h"

namespace Corvane::World {

float FloatRange::RandomValue() const { return Random::Range(_min, _max); }

void ReadContent(FloatRange& range, const JsonValue& json, ContentReader& reader) {
  Vector2 ends;
  Engine::ReadContent(ends, json, reader);
  range = {ends.x, ends.y};
}

}  // namespace Corvane::World
