/*
 * Numbers a tree of props depth first from one running counter, so that what is visited later is
 * drawn in front. SetSortingOrder does one prop and calls itself for its children by way of
 * SetOrderForChildrenAndSurfaceRelativeRenderers, between the back and the front and again after
 * the front. SetSortingOrderForDragged is a separate walk that touches only relative renderers and
 * goes on from wherever the counter stands, so the order of the calls decides what they cover.
 */
#include "game/Gameplay/rendering/PropRenderOrderSetter.h"

#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SortingGroup.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropOutlineMaterialSetter.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/log/CvLog.h"

namespace Corvane::World {
namespace {

/// A mesh may stand for a whole doll, whose parts a sorting group on its object keeps together.
void SetOrderWithSortingGroup(Ref<Renderer> renderer, int order) {
  renderer->SetSortingOrder(order);
  if (!renderer.As<MeshRenderer>()) return;
  if (const Ref<SortingGroup> group = renderer->GetComponent<SortingGroup>()) group->SetSortingOrder(order);
}

}  // namespace

void PropRenderOrderSetter::SetSortingOrder(Ref<PropComponent> prop) {
  if (!prop) return;
  const Ref<OrderableComponent> orderable = prop->GetOrderableComponent();
  orderable->BeforeSortingOrderSet(_sortOrder);

  const Ref<PropOutlineMaterialSetter> outline = prop->GetOutlineMaterialSetter();
  // The outline takes its number before the back does, so it lies behind the whole prop.
  if (outline && outline->IsEnabled()) outline->SetSortingOrder(_sortOrder++);

  const int back = _sortOrder++;
  for (Ref<Renderer> renderer : orderable->GetBackFaceRenderers()) SetOrderWithSortingGroup(renderer, back);
  SetOrderForRelativeRenderers(prop, RenderFollowTarget::BackFace, back);
  SetOrderForChildrenAndSurfaceRelativeRenderers(prop, RenderFollowTarget::BackFace);

  const int front = _sortOrder++;
  for (Ref<Renderer> renderer : orderable->GetFrontFaceRenderers()) renderer->SetSortingOrder(front);
  // The base is already one above the front, so an offset of 0 lies over the front faces; on the
  // back layer it shares the number of the back faces. A bare prop that starts at 10 gets its back
  // at 10 and its front at 12, and ends at 13.
  SetOrderForRelativeRenderers(prop, RenderFollowTarget::FrontFace, _sortOrder);
  SetOrderForChildrenAndSurfaceRelativeRenderers(prop, RenderFollowTarget::FrontFace);

  orderable->AfterSortOrderIsSet(_sortOrder - 1);
}

void PropRenderOrderSetter::SetSortingOrderForDragged(Ref<PropComponent> prop, RenderFollowTarget followTarget) {
  if (!prop) return;
  SetOrderForRelativeRenderers(prop, followTarget, _sortOrder);
  if (prop->GetTags().GetPropParents().IsEmpty()) return;

  for (Ref<PropComponent> child : prop->GetOrderableComponent()->GetChildrenByYPosition(std::nullopt)) {
    SetSortingOrderForDragged(child, followTarget);
  }
}

void PropRenderOrderSetter::SetOrderForRelativeRenderers(Ref<PropComponent> prop, RenderFollowTarget layer, int base) {
  const PropTags& tags = prop->GetTags();
  // Backwards, because empty entries are removed on the way.
  for (Ref<RelativeRendererSortOrderComponent> entry : tags.GetRelativeRendererSortOrders().Backwards()) {
    if (!entry) {
      CvLog::Report.NotifyException(Error("relativeRenderer is null on prop: " + prop->GetName()));
      tags.RemoveRelativeRendererSortOrder(entry);
    } else if (entry->GetFollowTarget() == layer && entry->GetTargetRenderer()) {
      const int order = base + entry->GetRelativeSortOrder();
      SetOrderWithSortingGroup(entry->GetTargetRenderer(), order);
      // With a base of 10 and the counter at 11, an offset of 3 gives 13 and lifts the counter to
      // 13; the step after the loop makes it 14, which is free. An offset of -2 gives 8 and leaves
      // the counter alone.
      _sortOrder = std::max(_sortOrder, order);
    }
  }
  ++_sortOrder;
}

void PropRenderOrderSetter::SetOrderForChildrenAndSurfaceRelativeRenderers(Ref<PropComponent> prop,
                                                                           RenderFollowTarget layer) {
  constexpr int roomBehindChild = 5;  // for its renderers with a negative relative order
  if (prop->GetTags().GetPropParents().IsEmpty()) return;

  const Ref<OrderableComponent> orderable = prop->GetOrderableComponent();
  // Both lists belong to this prop. The recursion refills those of the children, so the references
  // hold throughout the loop.
  const auto& edges = orderable->GetSurfaceRelativeRenderers(layer);
  int next = 0;
  for (Ref<PropComponent> child : orderable->GetChildrenByYPosition(layer)) {
    // Merges two lists that run from back to front. The first edge that isn't behind the child
    // holds up the rest until a later child.
    while (next < edges.Count() && edges[next]->IsBehind(child->GetPositionY()))
      edges[next++]->GetTargetRenderer()->SetSortingOrder(_sortOrder++);
    // With the counter at 20, a child without an outline has its back at 25, so a relative order
    // of -5 gives 20, still above the 19 handed out before.
    _sortOrder += roomBehindChild;
    SetSortingOrder(child);
  }
  while (next < edges.Count()) edges[next++]->GetTargetRenderer()->SetSortingOrder(_sortOrder++);
}

}  // namespace Corvane::World
