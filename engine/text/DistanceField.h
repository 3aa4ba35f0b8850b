#pragma once

#include <cstdint>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "engine/math/Vector.h"

namespace Engine {

/// A straight piece of a closed outline.
struct OutlineEdge {
  Vector2 From;
  Vector2 To;
};

/// A shape as a picture of distances: one half on its outline, more inside, less outside.
struct DistanceField {
  /// Texels from the outline to where the values reach 0 and 255; also the margin around the shape.
  static constexpr int Reach = Pixels::DistanceReach;

  /// The outline is measured in texels and filled by the non-zero rule; its contours may overlap.
  static DistanceField FromOutline(const std::vector<OutlineEdge>& outline);

  Vector2Int Corner{0};  // the bottom left, in the outline's coordinates
  Vector2Int Size{0};
  std::vector<uint8_t> Texels;  // the bottom row first
};

}  // namespace Engine
