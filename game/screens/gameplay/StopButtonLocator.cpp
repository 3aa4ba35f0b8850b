/*
 * Tells whether a marker has moved since it was last looked at, by comparing transform change
 * counts, and where it is on the screen.
 */
#include "game/screens/gameplay/StopButtonLocator.h"

#include "engine/graphics/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"

namespace Corvane::World {

bool StopButtonLocator::HasChanged() const { return GetTransform()->GetChangeCount() != _seenChangeCount; }

void StopButtonLocator::SetHasChanged(bool changed) {
  // Storing 0 matches no real count, so HasChanged is true until this is called with false.
  _seenChangeCount = changed ? 0 : GetTransform()->GetChangeCount();
}

Vector2 StopButtonLocator::GetScreenPosition() const {
  return GetComponentInParent<Canvas>()->GetCamera()->WorldToScreenPoint(GetTransform()->GetPosition());
}

REGISTER(StopButtonLocator)

}  // namespace Corvane::World
