/*
 * Writes vectors and rotations as bracketed numbers with two decimals.
 */
#include "engine/math/VectorText.h"

#include "engine/core/Format.h"

namespace Engine {

std::string Describe(Vector2 vector) { return Format("({0:F2}, {1:F2})", vector.x, vector.y); }

std::string Describe(Vector3 vector) { return Format("({0:F2}, {1:F2}, {2:F2})", vector.x, vector.y, vector.z); }

// Puts w last, though the constructor takes it first: no turn reads (0.00, 0.00, 0.00, 1.00).
std::string Describe(Quaternion rotation) {
  return Format("({0:F2}, {1:F2}, {2:F2}, {3:F2})", rotation.x, rotation.y, rotation.z, rotation.w);
}

}  // namespace Engine
