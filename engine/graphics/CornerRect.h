#pragma once

#include <array>

#include "engine/math/Vector.h"

namespace Engine {

/// A rectangle by two corners, which stay exact: `Rect` rounds the upper one.
template <class Point>
struct CornerRect {
  Point Min;
  Point Max;

  /// By any two corners that lie opposite each other.
  static CornerRect Between(Point corner, Point opposite) {
    return {glm::min(corner, opposite), glm::max(corner, opposite)};
  }

  bool IsEmpty() const { return Min.x >= Max.x || Min.y >= Max.y; }
  Point GetSize() const { return Max - Min; }
  auto GetArea() const { return IsEmpty() ? 0 : GetSize().x * GetSize().y; }

  /// Those that only have an edge in common don't.
  bool Touches(const CornerRect& other) const {
    return Min.x < other.Max.x && other.Min.x < Max.x && Min.y < other.Max.y && other.Min.y < Max.y;
  }
  bool Contains(const CornerRect& other) const {
    return Min.x <= other.Min.x && Min.y <= other.Min.y && other.Max.x <= Max.x && other.Max.y <= Max.y;
  }

  CornerRect Moved(Point way) const { return {Min + way, Max + way}; }
  /// The smallest one around both.
  CornerRect Around(const CornerRect& other) const { return {glm::min(Min, other.Min), glm::max(Max, other.Max)}; }
  CornerRect Intersection(const CornerRect& other) const {
    return {glm::max(Min, other.Min), glm::min(Max, other.Max)};
  }
  /// What lies round a hole in it: below, above, to the left and to the right.
  std::array<CornerRect, 4> GetRim(const CornerRect& hole) const {
    return {{{Min, {Max.x, hole.Min.y}},
             {{Min.x, hole.Max.y}, Max},
             {{Min.x, hole.Min.y}, {hole.Min.x, hole.Max.y}},
             {{hole.Max.x, hole.Min.y}, {Max.x, hole.Max.y}}}};
  }

  bool operator==(const CornerRect&) const = default;
};

/// Whole pixels, from the target's bottom left. The upper corner lies just outside.
using PixelRect = CornerRect<Vector2Int>;
/// An upright part of the world.
using WorldRect = CornerRect<Vector2>;

/// Whether a rectangle that is upright stays so.
inline bool IsUpright(const Matrix4& transform) { return transform[0].y == 0 && transform[1].x == 0; }

}  // namespace Engine
