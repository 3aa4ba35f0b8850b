/*
 * Passes positions on to glm's noise, moving the flat kind from around zero to around 0.5.
 */
#include "engine/math/Noise.h"

#include <glm/gtc/noise.hpp>

#include "engine/math/Math.h"

namespace Engine {

float GradientNoise(float x, float y) { return Clamp01(0.5f + 0.5f * glm::perlin(Vector2(x, y))); }

float SimplexNoise(Vector3 point) { return glm::simplex(point); }

}  // namespace Engine
