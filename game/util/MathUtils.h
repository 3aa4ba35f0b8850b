#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

/// Geometry in the plane. Distances along a ray count in lengths of its direction.
namespace Corvane::World::MathUtils {

/// Ends that touch overlap.
inline bool CheckIntervalsOverlap(float aMin, float aMax, float bMin, float bMax) {
  return aMin <= bMax && aMax >= bMin;
}

/// Of the segment from A to B. The distance is written also for a miss; it is not finite when the two are parallel.
bool GetRayIntersectsLine(Vector2 rayOrigin, Vector2 rayDirection, Vector2 linePointA, Vector2 linePointB,
                          float& distance);

/// To the nearest edge, also from inside; 0 for a miss.
bool GetRayIntersectsRect(Vector2 rayOrigin, Vector2 rayDirection, Vector2 rectMin, Vector2 rectMax,
                          float& minDistance);
bool GetRayIntersectsRect(Vector2 rayOrigin, Vector2 rayDirection, const Bounds& bounds, float& minDistance);

}  // namespace Corvane::World::MathUtils
