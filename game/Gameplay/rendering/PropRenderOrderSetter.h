#pragma once

#include "engine/core/Ref.h"
#include "game/Gameplay/rendering/RenderFollowTarget.h"

namespace Corvane::World {

class PropComponent;

/// A counter that walks a tree of props and gives each renderer the next sorting order: a prop's back, what rests on
/// it from high to low, its front, what rests before that.
class PropRenderOrderSetter {
 public:
  explicit PropRenderOrderSetter(int baseOrder = 0) : _baseOrder(baseOrder), _sortOrder(baseOrder) {}

  void Reset() { _sortOrder = _baseOrder; }
  void Reset(int order) { _sortOrder = order; }

  /// Of the prop and all that rests on it. None is ignored.
  void SetSortingOrder(Ref<PropComponent> prop);
  /// Of the renderers in that tree that follow `BeforeDragged` or `AfterDragged`.
  void SetSortingOrderForDragged(Ref<PropComponent> prop, RenderFollowTarget followTarget);

 private:
  void SetOrderForRelativeRenderers(Ref<PropComponent> prop, RenderFollowTarget layer, int base);
  void SetOrderForChildrenAndSurfaceRelativeRenderers(Ref<PropComponent> prop, RenderFollowTarget layer);

  int _baseOrder;
  int _sortOrder;
};

}  // namespace Corvane::World
