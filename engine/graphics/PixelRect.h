#pragma once

#include "engine/math/Vector.h"

namespace Engine {

/// A rectangle of whole pixels, from the target's bottom left.
struct PixelRect {
  Vector2Int Min{0, 0};
  Vector2Int Max{0, 0};  // just outside

  bool IsEmpty() const { return Min.x >= Max.x || Min.y >= Max.y; }
  bool Touches(const PixelRect& other) const {
    return Min.x < other.Max.x && other.Min.x < Max.x && Min.y < other.Max.y && other.Min.y < Max.y;
  }
  PixelRect Moved(Vector2Int way) const { return {Min + way, Max + way}; }
  int CountPixels() const { return IsEmpty() ? 0 : (Max.x - Min.x) * (Max.y - Min.y); }
  /// The smallest one around both.
  PixelRect Around(const PixelRect& other) const { return {glm::min(Min, other.Min), glm::max(Max, other.Max)}; }
  PixelRect Intersection(const PixelRect& other) const { return {glm::max(Min, other.Min), glm::min(Max, other.Max)}; }

  bool operator==(const PixelRect&) const = default;
};

}  // namespace Engine
