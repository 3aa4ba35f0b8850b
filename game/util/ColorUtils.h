#pragma once

#include <cmath>

#include "engine/math/Color.h"
#include "game/util/Namespaces.h"

namespace Corvane::World::ColorUtils {

/// Over red, green and blue; opacity doesn't count.
inline float GetColorDistance(Color a, Color b) {
  const Color difference = a - b;
  const Color squares = difference * difference;
  return std::sqrt(squares.R + squares.G + squares.B);
}

}  // namespace Corvane::World::ColorUtils
