#pragma once

#include "engine/math/Vector.h"

namespace Engine {

/// A rectangle along the axes, given by its lowest corner and its size.
struct Rect {
  float X = 0;
  float Y = 0;
  float Width = 0;
  float Height = 0;

  static Rect FromMinMax(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
  static Rect FromCenter(Vector2 center, Vector2 size) {
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
  }

  float GetXMax() const { return X + Width; }
  float GetYMax() const { return Y + Height; }
  Vector2 GetMin() const { return {X, Y}; }
  Vector2 GetMax() const { return {X + Width, Y + Height}; }
  Vector2 GetSize() const { return {Width, Height}; }
  Vector2 GetCenter() const { return {X + Width / 2, Y + Height / 2}; }
  bool IsEmpty() const { return Width <= 0 || Height <= 0; }

  /// The lower edges belong to the rectangle, the upper ones don't.
  bool Contains(Vector2 point) const {
    return point.x >= X && point.x < GetXMax() && point.y >= Y && point.y < GetYMax();
  }
  /// Rectangles that only touch don't overlap.
  bool Overlaps(const Rect& other) const {
    return other.GetXMax() > X && other.X < GetXMax() && other.GetYMax() > Y && other.Y < GetYMax();
  }
  /// What both cover; empty when they don't overlap.
  Rect Intersection(const Rect& other) const {
    const Vector2 min = glm::max(GetMin(), other.GetMin());
    return FromMinMax(min, glm::max(min, glm::min(GetMax(), other.GetMax())));
  }

  bool operator==(const Rect&) const = default;
};

}  // namespace Engine
