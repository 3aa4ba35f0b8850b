#pragma once

#include <optional>

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/rendering/PropSorter.h"
#include "game/Gameplay/rendering/RenderFollowTarget.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

/// Tells which renderers of a prop stand behind what rests on it, and which in front. Every prop has one.
class OrderableComponent : public PropTag {
 public:
  /// The prop and all that rests on it have their new orders.
  Event<> OnAfterSortOrderSet;

  const ReadOnlyList<Ref<Renderer>>& GetBackFaceRenderers() const { return _backFaceRenderers; }
  void SetBackFaceRenderers(List<Ref<Renderer>> renderers) { _backFaceRenderers = std::move(renderers); }
  const ReadOnlyList<Ref<Renderer>>& GetFrontFaceRenderers() const { return _frontFaceRenderers; }
  void SetFrontFaceRenderers(List<Ref<Renderer>> renderers) { _frontFaceRenderers = std::move(renderers); }
  /// Added to the height by which the prop is sorted: more is farther back.
  float GetPositionYOffset() const { return _positionYOffset; }
  void SetPositionYOffset(float offset) { _positionYOffset = offset; }

  /// The order at which the prop's own began in the last pass.
  int GetBaseSortingOrder() const { return _baseSortingOrder; }
  /// Where those of all that rests on it ended.
  int GetLastSortingOrder() const { return _lastSortingOrder; }
  /// Both are 0 for a prop without renderers.
  int GetLowestSortingOrder() const;
  int GetHighestSortingOrder() const;
  /// About the order at which a newcomer would begin on that surface of this one, at that height of the world: whatever
  /// has a higher one would be before it. It may rest here already.
  int FindOrderOfNewcomer(Ref<PropComponent> newcomer, Ref<PropParent> surface, float height) const;
  /// Chosen once, when the prop is initialised.
  Ref<Renderer> GetHighestSortingOrderRenderer() const { return _highestSortOrderRenderer; }
  /// Of the first back face, in its own units; zero without one.
  Vector2 GetSize() const;
  /// How far the middle of that face is above the prop's position; less than 0 for what hangs by its upper edge.
  float GetMiddleHeight() const;

  // For the pass that hands out the orders. Each list is good until it is asked for again.

  /// What is drawn on this prop, from back to front; with a target, in that layer only.
  const ReadOnlyList<Ref<PropComponent>>& GetChildrenByYPosition(std::optional<RenderFollowTarget> followTarget);
  const ReadOnlyList<Ref<SurfaceRelativeRendererSortOrderComponent>>& GetSurfaceRelativeRenderers(
      RenderFollowTarget followTarget);
  /// Whether it is furniture that is being moved over one of this prop's surfaces.
  bool IsPotentialChild(Ref<PropComponent> draggedProp, std::optional<RenderFollowTarget> followTarget) const;
  void BeforeSortingOrderSet(int order) { _baseSortingOrder = order; }
  void AfterSortOrderIsSet(int lastOrder) {
    _lastSortingOrder = lastOrder;
    OnAfterSortOrderSet.Raise();
  }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  List<Ref<Renderer>> _backFaceRenderers;
  List<Ref<Renderer>> _frontFaceRenderers;
  float _positionYOffset = 0;

  int _baseSortingOrder = 0;
  int _lastSortingOrder = 0;
  Ref<Renderer> _highestSortOrderRenderer;
  List<Ref<PropComponent>> _children;
  List<Ref<SurfaceRelativeRendererSortOrderComponent>> _surfaceRelativeRenderers;

  FIELDS(PropTag, _backFaceRenderers, _frontFaceRenderers, _positionYOffset)
};

}  // namespace Corvane::World
