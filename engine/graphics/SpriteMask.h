#pragma once

#include <climits>

#include "engine/graphics/SpriteRenderer.h"

namespace Engine {

/// Shows nothing, but raises the stencil buffer in the shape of its sprite: from its own place in the order of painting
/// up to its front order. A renderer is cut by it through "_StencilComparison" and "_StencilRef".
class SpriteMask : public SpriteRenderer {
 public:
  SpriteMask();

  /// The last order of its layer that it holds for.
  int GetFrontSortingOrder() const { return _frontSortingOrder; }
  void SetFrontSortingOrder(int order) { _frontSortingOrder = order; }

  void Draw(DrawList& list) override { Stamp(list, StencilChange::Raise); }
  /// For the engine: takes back what Draw did.
  void Undraw(DrawList& list) { Stamp(list, StencilChange::Lower); }
  /// For the engine: those that are enabled on an active object.
  static List<Ref<SpriteMask>> GetAll();

 private:
  void Stamp(DrawList& list, StencilChange change);

  int _frontSortingOrder = INT_MAX;

  FIELDS(SpriteRenderer, _frontSortingOrder)
};

}  // namespace Engine
