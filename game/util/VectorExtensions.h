/*
 * Helpers for vectors: copies with one component exchanged, a comparison with tolerance, and two
 * searches for what lies closest to a point.
 */
#pragma once

#include "engine/core/List.h"
#include "engine/math/Math.h"
#include "game/util/Namespaces.h"

namespace Corvane::World::VectorExtensions {

inline Vector3 WithX(Vector3 vector, float x) { return {x, vector.y, vector.z}; }
inline Vector3 WithY(Vector3 vector, float y) { return {vector.x, y, vector.z}; }
inline Vector3 WithZ(Vector3 vector, float z) { return {vector.x, vector.y, z}; }

inline bool Approximately(Vector2 a, Vector2 b) {
  return Engine::Approximately(a.x, b.x) && Engine::Approximately(a.y, b.y);
}

/// On the segment between the two ends; its start when it has no length.
template <class Vector>
Vector GetClosestPointOnLine(Vector point, Vector lineStart, Vector lineEnd) {
  const Vector direction = Normalized(lineEnd - lineStart);
  // The projection is clamped to the segment: from (0, 0) to (4, 0), the point (6, 3) projects to
  // 6, which becomes 4 and gives the end.
  return lineStart + direction * Clamp(glm::dot(point - lineStart, direction), 0, glm::length(lineEnd - lineStart));
}

/// Of equally near ones the last; none when no element passes.
template <class T, class PositionSelector, class Predicate>
T GetClosestElementWithCondition(Vector3 position, const ReadOnlyList<T>& elements, PositionSelector positionSelector,
                                 Predicate predicate) {
  T closest{};
  float leastSquare = Infinity;
  // Going backwards with a strict comparison is what lets the last of equally near elements win.
  for (int i = elements.Count() - 1; i >= 0; --i) {
    const T element = elements[i];
    if (!predicate(element)) continue;

    const Vector3 way = positionSelector(element) - position;
    // Squared distances sort like the distances themselves, so no root is needed.
    if (const float square = glm::dot(way, way); square < leastSquare) {
      leastSquare = square;
      closest = element;
    }
  }
  return closest;
}

}  // namespace Corvane::World::VectorExtensions
