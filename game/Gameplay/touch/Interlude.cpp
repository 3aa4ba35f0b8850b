#include "game/Gameplay/touch/Interlude.h"

#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/shell/presentation/InputManager.h"
#include "game/shell/startup/PresentationSystem.h"

namespace Corvane::World {

void Interlude::Begin(const GameplaySession& session) {
  if (std::exchange(_isOn, true)) return;
  _fingers = session.GetTouchManager();
  _camera = session.GetMap()->GetCameraDragComponent();
  SetCanPlay(false);
}

void Interlude::End() {
  if (std::exchange(_isOn, false)) SetCanPlay(true);
}

// Screen and camera may have gone before the tag.
void Interlude::SetCanPlay(bool canPlay) {
  PresentationSystem::Instance()->GetInputManager()->SetInputEnabled(canPlay);
  if (_fingers) _fingers->SetEnabled(canPlay);
  if (_camera) _camera->SetEnabled(canPlay);  // one that still coasts would go its own way
}

}  // namespace Corvane::World
