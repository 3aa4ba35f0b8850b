#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"

#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

Vector3 SurfaceAttachPointComponent::GetAttachPivotLocalPosition() const {
  // Up through the local values: exact, and the same whatever becomes of the prop's own scale.
  const Ref<PropComponent> prop = GetProp();
  const Ref<Transform> root = prop->GetTransform();
  Vector3 pivot;
  for (Ref<Transform> step = GetTransform(); step != root; step = step->GetParent()) {
    pivot = step->GetLocalPosition() + step->GetLocalRotation() * (step->GetLocalScale() * pivot);
  }

  const Ref<MovableComponent> movable = prop->GetMovableComponent();
  return movable ? pivot * Vector3(Vector2(movable->GetDefaultScale()), 1) : pivot;
}

REGISTER(SurfaceAttachPointComponent)

}  // namespace Corvane::World
