#pragma once

#include <optional>
#include <vector>

#include "engine/math/Bounds.h"

namespace Engine {

/// An area of the plane: all that lies within `Radius` of one point (a circle), of the line between two (a capsule),
/// or of the polygon through more, which may have dents. Its edge belongs to it. Without points it is nowhere.
struct Shape {
  std::vector<Vector2> Points;
  float Radius = 0;

  static Shape MakeBox(Vector2 center, Vector2 size, float degrees = 0);

  /// Flat, at z = 0.
  Bounds GetBounds() const;
  bool Contains(Vector2 point) const;
  /// The point itself when it is inside, or when the shape is nowhere.
  Vector2 ClosestPoint(Vector2 point) const;
  bool Overlaps(const Shape& other) const;
  /// Between their edges. Below 0 when they overlap: the shortest way on which one of them comes free, which is exact
  /// for shapes without dents. Endless when one is nowhere.
  float DistanceTo(const Shape& other) const;
  /// How far a ray goes until it meets the shape: 0 from inside. The direction has length 1.
  std::optional<float> DistanceAlongRay(Vector2 origin, Vector2 direction) const;
};

}  // namespace Engine
