#include "game/screens/gameplay/StopButtonLocator.h"

#include "engine/graphics/Camera.h"
#include "engine/scene/Transform.h"

namespace Corvane::World {

bool StopButtonLocator::HasChanged() const { return GetTransform()->GetChangeCount() != _seenChangeCount; }

void StopButtonLocator::SetHasChanged(bool changed) {
  _seenChangeCount = changed ? 0 : GetTransform()->GetChangeCount();
}

Vector2 StopButtonLocator::GetScreenPosition(Ref<Camera> uiCamera) const {
  return uiCamera->WorldToScreenPoint(GetTransform()->GetPosition());
}

REGISTER(StopButtonLocator)

}  // namespace Corvane::World
