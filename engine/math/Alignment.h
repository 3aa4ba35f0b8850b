#pragma once

#include "engine/core/Enum.h"
#include "engine/math/Vector.h"

namespace Engine {

/// A corner, the middle of an edge, or the centre of a rectangle.
ENUM(Alignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);

/// From (0, 0) at the bottom left to (1, 1) at the top right.
inline Vector2 ToShares(Alignment alignment) {
  const int column = static_cast<int>(alignment) % 3;
  const int row = static_cast<int>(alignment) / 3;
  return {column * 0.5f, 1 - row * 0.5f};
}

/// With left and right exchanged.
inline Alignment Mirror(Alignment alignment) {
  const int column = static_cast<int>(alignment) % 3;
  return static_cast<Alignment>(static_cast<int>(alignment) + 2 - 2 * column);
}

}  // namespace Engine
