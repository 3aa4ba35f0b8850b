#include "game/Gameplay/touch/TouchArea.h"

#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"

namespace Corvane::World {

Ref<Collider> FindTouchCollider(Ref<PropComponent> prop) {
  for (Ref<Collider> collider : prop->GetComponentsInChildren<Collider>()) {
    const bool isItsOwn = collider->GetComponentInParent<PropComponent>() == prop;
    if (isItsOwn && collider->IsEnabled() && collider->GetOwner()->GetLayer() != RaycastSystemLayer) return collider;
  }
  return nullptr;
}

}  // namespace Corvane::World
