/*
 * Moves an object with its finger, within its area and at its own depth.
 */
#include "samples/components/Draggable.h"

#include "engine/scene/Transform.h"

namespace Corvane::Showroom {

void Draggable::MoveTo(Vector2 point) {
  GetTransform()->SetPosition({glm::clamp(point, _area.GetMin(), _area.GetMax()), GetTransform()->GetPosition().z});
}

void Draggable::Pressed(Vector2 point) {
  // Held takes this off again, so the object doesn't jump to the finger.
  _grip = point - Vector2(GetTransform()->GetPosition());
  OnLifted.Raise();
}

REGISTER(Draggable)

}  // namespace Corvane::Showroom
