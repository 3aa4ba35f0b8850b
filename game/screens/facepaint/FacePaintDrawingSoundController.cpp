#include "game/screens/facepaint/FacePaintDrawingSoundController.h"

#include "engine/core/Clock.h"
#include "game/shell/ui/TimelineDirectorHelper.h"

namespace Corvane::World {

void FacePaintDrawingSoundController::SetDrawEnabled(bool enable) {
  _shouldPlay = enable;
  if (!enable) return;
  _drawingSoundTimeline->PlayFromStartIfStopped();
  _drawTime = 0;
}

void FacePaintDrawingSoundController::LateUpdate() {
  if (_drawTime < _minDrawTime) {
    _drawTime += Clock::GetUnscaledDeltaTime();
  } else if (!_shouldPlay) {
    _drawingSoundTimeline->Stop();
  }
  _shouldPlay = false;
}

REGISTER(FacePaintDrawingSoundController)

}  // namespace Corvane::World
