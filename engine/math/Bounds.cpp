/*
 * Answers questions about a box through its two corners, which are worked out from centre and half
 * size at each call.
 */
#include "engine/math/Bounds.h"

#include "engine/math/Math.h"

namespace Engine {

bool Bounds::Contains(Vector3 point) const { return ClosestPoint(point) == point; }

bool Bounds::Intersects(const Bounds& other) const {
  return glm::all(glm::lessThanEqual(GetMin(), other.GetMax())) &&
         glm::all(glm::lessThanEqual(other.GetMin(), GetMax()));
}

Vector3 Bounds::ClosestPoint(Vector3 point) const { return glm::clamp(point, GetMin(), GetMax()); }

void Bounds::Encapsulate(Vector3 point) { *this = FromMinMax(glm::min(GetMin(), point), glm::max(GetMax(), point)); }

void Bounds::Encapsulate(const Bounds& other) {
  *this = FromMinMax(glm::min(GetMin(), other.GetMin()), glm::max(GetMax(), other.GetMax()));
}

Bounds Bounds::Transformed(const Matrix4& matrix) const {
  Bounds result;
  result.Center = TransformPoint(matrix, Center);
  // A matrix column is where that axis ends up, and the absolute value adds its reach in either
  // direction. Extents of (2, 1, 0) turned by 90 degrees about z become (1, 2, 0).
  for (int axis = 0; axis < 3; ++axis) result.Extents += glm::abs(Vector3(matrix[axis]) * Extents[axis]);
  return result;
}

}  // namespace Engine
