#pragma once

#include <optional>
#include <span>

#include "engine/graphics/CornerRect.h"
#include "engine/math/Rect.h"

namespace Engine {

struct DrawItem;

/// Where a mask changes the stencil buffer.
struct MaskShape {
  Matrix4 FromWorld;
  Rect Whole;  // in its own units; outside of it nothing changes
  Rect Solid;  // inside of it all does

  bool IsRectangle() const { return Solid == Whole; }
  /// By how much it changes a part of the world, unless that is cut by its edge.
  std::optional<int> FindChange(const WorldRect& part) const;
};

/// Leaves it to the stencil buffer only to cut those who lie on a mask's edge that is no straight line, and has masks
/// painted only there. The buffer must hold 0 before. What needn't be drawn any more loses its triangles.
void SettleMasks(std::span<DrawItem> items);

}  // namespace Engine
