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
    if (isItsOwn && collider->IsEnabled() && collider->GetOwner()->GetLayer() != RaycastSystemLayer)
      touched.Add(collider);
  }
  return touched;
}

Ref<Collider> FindTouchCollider(Ref<PropComponent> prop) {
  const List<Ref<Collider>> touched = FindTouchColliders(prop);
  return touched.IsEmpty() ? nullptr : touched.First();
}

std::vector<Vector2> FindTouchPoints(Ref<PropComponent> prop) {
  constexpr float parts[] = {0, 0.4f, -0.4f, 0.8f, -0.8f};
  std::vector<Vector2> points;
  for (const Ref<Collider> collider : FindTouchColliders(prop)) {
    const Bounds area = collider->GetBounds();
    for (const float up : parts) {
      for (const float right : parts) {
        const Vector2 point = area.Center + area.Extents * Vector3(right, up, 0);
        if (collider->Contains(point)) points.push_back(point);
      }
    }
  }
  return points;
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
