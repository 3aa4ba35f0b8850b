/*
 * Points a prop's canvas at the session's world camera when the prop is set up, falling back to
 * the canvas on its own object.
 */
#include "game/Gameplay/widgets/FeatureLock.h"

#include "engine/ui/Canvas.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

void PropAttachedWorldSpaceCanvas::OnInit(Shared<SavedProp>) {
  if (!_canvas) _canvas = RequireComponent<Canvas>();
  _canvas->SetCamera(GetGameplaySession()->GetWorldCamera());
}

REGISTER(FeatureLock)
REGISTER(PropAttachedWorldSpaceCanvas)

}  // namespace Corvane::World
