#pragma once

#include <memory>

#include "engine/graphics/DrawState.h"
#include "engine/graphics/MaskShape.h"
#include "engine/graphics/Triangles.h"

namespace Engine {

/// One entry of a list: some triangles with all that they are drawn with. Copies share what is large.
struct DrawItem {
  std::shared_ptr<const DrawState> State;
  std::shared_ptr<const Triangles> Shape;
  WorldRect Place;                        // around the triangles
  WorldRect Hides;                        // the part of that where nothing shines through, or nothing
  uint64_t Content = 0;                   // a number for the triangles
  std::shared_ptr<const MaskShape> Mask;  // of what raises or lowers the stencil buffer

  /// Empty when there would be nothing to see.
  static DrawItem Make(const Geometry& geometry, const Drawing& drawing);

  bool IsEmpty() const { return !Shape; }
  void SetShape(Triangles shape);
};

}  // namespace Engine
