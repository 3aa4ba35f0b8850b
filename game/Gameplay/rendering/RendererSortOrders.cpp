/*
 * Places single renderers by other rules than the faces of their prop. The surface-relative kind
 * only answers whether it is behind a given height, for others to number it. The other two set
 * orders themselves, one after every pass over its prop and one once at creation.
 */
#include "game/Gameplay/rendering/RendererSortOrders.h"

#include "engine/graphics/Renderer.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

float SurfaceRelativeRendererSortOrderComponent::GetSurfacePositionY() const {
  return _followSurface->GetTransform()->GetPosition().y;
}

bool SurfaceRelativeRendererSortOrderComponent::IsBehind(float childY) const {
  constexpr float clearlyLower = 0.1f;
  const float above = GetSurfacePositionY() - childY;
  // For a surface at 2 and an epsilon of 0, a child at 1.8 has the edge behind it, but one at 1.95
  // does not.
  return above - clearlyLower - _surfacePositionYEpsilon > 0;
}

void BehindParentOrderComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(GetProp()->GetOrderableComponent()->OnAfterSortOrderSet.Add(this, &BehindParentOrderComponent::Apply));
}

void BehindParentOrderComponent::Apply() {
  const Ref<PropComponent> parent = GetProp()->GetParentProp();
  const Ref<PropComponent> reference = parent && Passes(_parentCondition, GetProp(), parent) ? parent : GetProp();
  // The pass numbers a parent's back faces before its children, so their order is already the new
  // one when this runs.
  const int order = reference->GetOrderableComponent()->GetLowestSortingOrder() + _offset;
  for (Ref<Renderer> renderer : _renderers) renderer->SetSortingOrder(order);
}

void RenderOrderSetter::Created() {
  for (Ref<Renderer> renderer : _renderers) {
    const int order = renderer->GetSortingOrder();
    // Lifts only what is below the offset: with 100, an order of 3 becomes 103, while 120 stays.
    if (order < _sortingOrder) renderer->SetSortingOrder(order + _sortingOrder);
  }
}

REGISTER(RelativeRendererSortOrderComponent)
REGISTER(SurfaceRelativeRendererSortOrderComponent)
REGISTER(BehindParentOrderComponent)
REGISTER(RenderOrderSetter)

}  // namespace Corvane::World
