#pragma once

#include "engine/math/Vector.h"

namespace Engine {

/// A box along the axes. Its faces belong to it.
struct Bounds {
  Vector3 Center;
  Vector3 Extents;  // half the size

  Bounds() = default;
  Bounds(Vector3 center, Vector3 size) : Center(center), Extents(size * 0.5f) {}
  static Bounds FromMinMax(Vector3 min, Vector3 max) { return {(min + max) * 0.5f, max - min}; }

  Vector3 GetMin() const { return Center - Extents; }
  Vector3 GetMax() const { return Center + Extents; }
  Vector3 GetSize() const { return Extents * 2.0f; }

  bool Contains(Vector3 point) const;
  bool Intersects(const Bounds& other) const;
  /// The point itself when it is inside.
  Vector3 ClosestPoint(Vector3 point) const;
  /// Grows until the point or the other box is inside.
  void Encapsulate(Vector3 point);
  void Encapsulate(const Bounds& other);
  /// The smallest box around this one after it was moved, turned and scaled.
  Bounds Transformed(const Matrix4& matrix) const;

  bool operator==(const Bounds&) const = default;
};

}  // namespace Engine
