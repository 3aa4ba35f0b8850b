#include "game/Gameplay/touch/TouchArea.h"

#include "engine/core/Format.h"
#include "engine/graphics/Renderer.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"

namespace Corvane::World {

List<Ref<Collider>> FindTouchColliders(Ref<PropComponent> prop) {
  List<Ref<Collider>> touched;
  for (Ref<Collider> collider : prop->GetComponentsInChildren<Collider>()) {
    const bool isItsOwn = collider->GetComponentInParent<PropComponent>() == prop;
    if (!isItsOwn || !collider->IsEnabled() || collider->GetOwner()->GetLayer() == RaycastSystemLayer) continue;
    const Ref<ITouchHandler> handler = collider->GetComponentInParent<ITouchHandler>();
    if (handler && handler->CatchesTouches()) touched.Add(collider);  // the grip for a hat does only while one is worn
  }
  return touched;
}

Ref<Collider> FindTouchCollider(Ref<PropComponent> prop) {
  const List<Ref<Collider>> touched = FindTouchColliders(prop);
  return touched.IsEmpty() ? nullptr : touched.First();
}

Ref<Renderer> GetSortingRenderer(Ref<ITouchHandler> handler, Ref<Collider> collider) {
  if (const Ref<Renderer> chosen = handler->GetOverrideSortingRenderer()) return chosen;
  if (const Ref<Renderer> beside = collider->GetComponent<Renderer>()) return beside;

  if (const Ref<OrderableComponent> orderable = collider->GetComponentInParent<OrderableComponent>()) {
    if (!orderable->GetBackFaceRenderers().IsEmpty()) return orderable->GetBackFaceRenderers().First();
  }
  throw ArgumentError(Format("Renderer is null: {0}", collider->GetName()));
}

}  // namespace Corvane::World
