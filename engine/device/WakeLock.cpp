#include "engine/device/WakeLock.h"

#include <SDL_video.h>

#include <utility>

namespace Engine {

static int wakeLocksThatAreOn = 0;

void WakeLock::SetIsOn(bool isOn) {
  if (std::exchange(_isOn, isOn) == isOn) return;

  wakeLocksThatAreOn += isOn ? 1 : -1;
  IsAnyOn() ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

bool WakeLock::IsAnyOn() { return wakeLocksThatAreOn > 0; }

}  // namespace Engine
