/*
 * Finds where a ray meets a segment by solving for both lines at once with cross products, and
 * builds the rectangle test on that, edge by edge.
 */
#include "game/util/MathUtils.h"

#include "engine/math/Math.h"

namespace Corvane::World::MathUtils {

bool GetRayIntersectsLine(Vector2 rayOrigin, Vector2 rayDirection, Vector2 linePointA, Vector2 linePointB,
                          float& distance) {
  const Vector2 edge = linePointB - linePointA;
  const Vector2 toOrigin = rayOrigin - linePointA;
  // Zero when the ray runs parallel to the segment. The share is then infinite or not a number, so
  // the range test below fails and the answer is a miss.
  const float denominator = Cross(edge, rayDirection);
  distance = Cross(toOrigin, edge) / denominator;

  // How far along the segment the lines cross, 0 at A and 1 at B. A ray from (0, 0) along (2, 0)
  // meets the segment from (4, -1) to (4, 1) at share 0.5 and distance 2, as the direction is 2
  // long.
  const float share = Cross(toOrigin, rayDirection) / denominator;
  return distance >= 0 && share >= 0 && share <= 1;
}

bool GetRayIntersectsRect(Vector2 rayOrigin, Vector2 rayDirection, Vector2 rectMin, Vector2 rectMax,
                          float& minDistance) {
  const Vector2 topLeft(rectMin.x, rectMax.y);
  const Vector2 bottomRight(rectMax.x, rectMin.y);
  const Vector2 edges[][2] = {{topLeft, rectMax}, {rectMax, bottomRight}, {rectMin, bottomRight}, {topLeft, rectMin}};

  bool isHit = false;
  minDistance = 0;
  for (const auto& [a, b] : edges) {
    float distance = 0;
    if (!GetRayIntersectsLine(rayOrigin, rayDirection, a, b, distance)) continue;
    // The first hit is taken as it is, since no hit could be less than the starting 0.
    if (!isHit || distance < minDistance) minDistance = distance;
    isHit = true;
  }
  return isHit;
}

bool GetRayIntersectsRect(Vector2 rayOrigin, Vector2 rayDirection, const Bounds& bounds, float& minDistance) {
  return GetRayIntersectsRect(rayOrigin, rayDirection, Vector2(bounds.GetMin()), Vector2(bounds.GetMax()), minDistance);
}

}  // namespace Corvane::World::MathUtils
