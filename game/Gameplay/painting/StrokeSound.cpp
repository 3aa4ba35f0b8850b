/*
 * Keeps a sound going on requests that last one frame each: LateUpdate clears the request, and
 * stops the sound only after _minDrawTime without one.
 */
#include "game/Gameplay/painting/StrokeSound.h"

#include "engine/core/Clock.h"

namespace Corvane::World {

void StrokeSound::SetDrawEnabled(bool isEnabled) {
  _shouldPlay = isEnabled;
  if (!isEnabled) return;
  Play();
  _drawTime = 0;
}

void StrokeSound::LateUpdate() {
  if (_drawTime < _minDrawTime) {
    _drawTime += Clock::GetUnscaledDeltaTime();
  } else if (!_shouldPlay) {
    Stop();
  }
  _shouldPlay = false;
}

REGISTER(StrokeSound)

}  // namespace Corvane::World
