#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/rendering/RenderFollowTarget.h"

// Renderers that are neither the back nor the front of their prop.

namespace Engine {
class Renderer;
}

namespace Corvane::World {

/// Draws a renderer a few orders from one of its prop's layers: a face on a ball, a door before a cupboard. It is no
/// tag, so that effects can bring theirs along.
class RelativeRendererSortOrderComponent : public Component {
 public:
  RenderFollowTarget GetFollowTarget() const { return _followTarget; }
  void SetFollowTarget(RenderFollowTarget target) { _followTarget = target; }
  Ref<Renderer> GetTargetRenderer() const { return _targetRenderer; }
  void SetTargetRenderer(Ref<Renderer> renderer) { _targetRenderer = renderer; }
  int GetRelativeSortOrder() const { return _relativeSortOrder; }
  void SetRelativeSortOrder(int order) { _relativeSortOrder = order; }

 private:
  RenderFollowTarget _followTarget = RenderFollowTarget::BackFace;
  Ref<Renderer> _targetRenderer;
  int _relativeSortOrder = 0;

  FIELDS(Component, _followTarget, _targetRenderer, _relativeSortOrder)
};

/// Draws a renderer behind the children that stand clearly lower than a surface, and before the others: a shelf's edge.
class SurfaceRelativeRendererSortOrderComponent : public PropTag {
 public:
  Ref<PropParent> GetFollowSurface() const { return _followSurface; }
  Ref<Renderer> GetTargetRenderer() const { return _targetRenderer; }
  float GetSurfacePositionY() const;
  /// Whether it is drawn behind a child that stands at that height.
  bool IsBehind(float childY) const;

 private:
  Ref<PropParent> _followSurface;
  Ref<Renderer> _targetRenderer;
  float _surfacePositionYEpsilon = 0;  // how much lower still a child must stand

  FIELDS(PropTag, _followSurface, _targetRenderer, _surfacePositionYEpsilon)
};

/// Draws renderers just behind the prop that its own rests on: the far side of a hat.
class BehindParentOrderComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  void Apply();

  Shared<PropInteractionCondition> _parentCondition;  // where it fails they are just behind their own prop
  List<Ref<Renderer>> _renderers;
  int _offset = -1;

  FIELDS(PropTag, _parentCondition, _renderers, _offset)
};

/// Lifts the authored orders of renderers by a number, once, unless they are that high already.
class RenderOrderSetter : public Component {
 protected:
  void Created() override;

 private:
  int _sortingOrder = 0;
  List<Ref<Renderer>> _renderers;

  FIELDS(Component, _sortingOrder, _renderers)
};

}  // namespace Corvane::World
