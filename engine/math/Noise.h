#pragma once

#include "engine/math/Vector.h"

// Smooth chance: always the same at one place, with about one hill a unit.
namespace Engine {

/// From 0 to 1, and 0.5 where both coordinates are whole.
float GradientNoise(float x, float y = 0);
/// From about -1 to 1.
float SimplexNoise(Vector3 point);

}  // namespace Engine
