/*
 * Answers where a prop lies in the drawing order and what is to be drawn on it. The ordering pass
 * asks for the sorted lists of children and edges, and stores the first and last number that it
 * gave to the prop. FindOrderOfNewcomer reads those numbers between passes to guess the place of a
 * prop that isn't resting yet. The lists are members that each call refills, so a caller must be
 * done with one before it asks the same prop for it again.
 */
#include "game/Gameplay/rendering/OrderableComponent.h"

#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/util/MergeSort.h"

namespace Corvane::World {

void OrderableComponent::OnPropInitialized(Shared<SavedProp>) {
  for (Ref<Renderer> renderer : _frontFaceRenderers.IsEmpty() ? _backFaceRenderers : _frontFaceRenderers) {
    // The first renderer is taken whatever its order, even below 0. After that only a strictly
    // higher one replaces it, so the earliest of equals stays.
    if (!_highestSortOrderRenderer || renderer->GetSortingOrder() > GetHighestSortingOrder()) {
      _highestSortOrderRenderer = renderer;
    }
  }
}

int OrderableComponent::GetHighestSortingOrder() const {
  // The renderer is fixed but its order is read afresh, so the answer follows each pass.
  return _highestSortOrderRenderer ? _highestSortOrderRenderer->GetSortingOrder() : 0;
}

int OrderableComponent::GetLowestSortingOrder() const {
  const List<Ref<Renderer>>& renderers = _backFaceRenderers.IsEmpty() ? _frontFaceRenderers : _backFaceRenderers;
  // The pass gives all back faces of a prop the same number, so the first speaks for all.
  return renderers.IsEmpty() ? 0 : renderers.First()->GetSortingOrder();
}

// Starts from the upper limit of the layer and lowers it to the lowest order among what must be in
// front of the newcomer. Say this prop spans 10 to 40, with children at 18 and 30, and only the
// one at 30 belongs in front: the limit falls from 41 to 30 and the result is 29. With nothing in
// front it is 40.
int OrderableComponent::FindOrderOfNewcomer(Ref<PropComponent> newcomer, Ref<PropParent> surface, float height) const {
  const RenderFollowTarget face = surface->GetRenderFollowTarget();
  const bool isBehindFront = face == RenderFollowTarget::BackFace && !_frontFaceRenderers.IsEmpty();
  // On the back face the prop's own front is the limit, since it covers all that rests there.
  int next = isBehindFront ? _frontFaceRenderers.First()->GetSortingOrder() : _lastSortingOrder + 1;
  for (Ref<PropComponent> child : GetProp()->GetChildren()) {
    if (child == newcomer || child->GetParentSurface()->GetRenderFollowTarget() != face) continue;
    const int order = child->GetOrderableComponent()->GetBaseSortingOrder();
    const bool isSorted = order > _baseSortingOrder;  // what came in this frame isn't yet
    if (isSorted && order < next && !PropSorter::IsBehindNewcomer(child, surface, height)) next = order;
  }
  for (Ref<SurfaceRelativeRendererSortOrderComponent> edge :
       GetProp()->GetTags().GetSurfaceRelativeRendererSortOrders()) {
    // An edge that isn't behind this height is drawn after the newcomer, so it limits the order
    // just as a child in front does.
    if (edge->GetFollowSurface()->GetRenderFollowTarget() == face && !edge->IsBehind(height))
      next = std::min(next, edge->GetTargetRenderer()->GetSortingOrder());
  }
  return next - 1;
}

Vector2 OrderableComponent::GetSize() const {
  if (_backFaceRenderers.IsEmpty()) return {};
  const Ref<Renderer> renderer = _backFaceRenderers.First();
  if (!renderer)
    throw NullReferenceError("Back face renderer at index 0 for prop " + GetProp()->GetName() + " is null!");

  if (const Ref<SpriteRenderer> sprite = renderer.As<SpriteRenderer>()) {
    // A plain sprite is as large as its image; in the other modes the renderer holds the size. A
    // missing sprite or mesh gives zero, while a missing renderer or one of another kind throws.
    if (sprite->GetDrawMode() != SpriteDrawMode::Plain) return sprite->GetSize();
    return sprite->GetSprite() ? sprite->GetSprite()->GetSize() : Vector2();
  }
  if (const Ref<MeshRenderer> mesh = renderer.As<MeshRenderer>()) {
    return mesh->GetMesh() ? Vector2(mesh->GetMesh()->GetBounds().GetSize()) : Vector2();
  }
  throw NotImplementedError();
}

float OrderableComponent::GetMiddleHeight() const {
  if (_backFaceRenderers.IsEmpty()) return 0;
  return _backFaceRenderers.First()->GetBounds().Center.y - GetTransform()->GetPosition().y;
}

const ReadOnlyList<Ref<PropComponent>>& OrderableComponent::GetChildrenByYPosition(
    std::optional<RenderFollowTarget> followTarget) {
  _children.Clear();
  for (Ref<PropComponent> child : GetProp()->GetChildren()) {
    if (followTarget && child->GetParentSurface()->GetRenderFollowTarget() != *followTarget) continue;
    const Ref<MovableComponent> movable = child->GetMovableComponent();
    // Furniture under an active drag is left out here, even if it is still a child, and comes in
    // below through the surface that it is over. The two conditions exclude each other, so nothing
    // is listed twice.
    if (!movable || !movable->IsDragActive() || movable->IsMovableByUser()) _children.Add(child);
  }
  for (Ref<MovableComponent> drag : (*GetGameplaySession()).GetActiveDrags()) {
    if (IsPotentialChild(drag->GetProp(), followTarget)) _children.Add(drag->GetProp());
  }
  PropSorter::Sort(_children);
  return _children;
}

bool OrderableComponent::IsPotentialChild(Ref<PropComponent> draggedProp,
                                          std::optional<RenderFollowTarget> followTarget) const {
  // The dragged prop must have a MovableComponent, which is used without a test. It may be over no
  // surface, and then the answer is false.
  const Ref<MovableComponent> movable = draggedProp->GetMovableComponent();
  const Ref<PropParent> surface = movable->GetPotentialPropParent();
  return surface && !movable->IsMovableByUser() && surface->GetProp() == GetProp() &&
         (!followTarget || surface->GetRenderFollowTarget() == *followTarget);
}

const ReadOnlyList<Ref<SurfaceRelativeRendererSortOrderComponent>>& OrderableComponent::GetSurfaceRelativeRenderers(
    RenderFollowTarget followTarget) {
  using Entry = Ref<SurfaceRelativeRendererSortOrderComponent>;
  _surfaceRelativeRenderers.Clear();
  for (Entry entry : GetProp()->GetTags().GetSurfaceRelativeRendererSortOrders()) {
    if (entry->GetFollowSurface()->GetRenderFollowTarget() == followTarget) _surfaceRelativeRenderers.Add(entry);
  }
  if (_surfaceRelativeRenderers.Count() > 1) {
    // The pass walks this list alongside the children with a single cursor, so it too must run
    // from high to low.
    MergeSort(_surfaceRelativeRenderers.Items(),
              [](Entry first, Entry second) { return PropSorter::SortByYPositionDescending(first, second); });
  }
  return _surfaceRelativeRenderers;
}

REGISTER(OrderableComponent, &OrderableComponent::SetPositionYOffset)

}  // namespace Corvane::World
