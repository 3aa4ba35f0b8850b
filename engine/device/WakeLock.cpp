/*
 * Counts the locks that are on, and holds the screen saver off while there are any and the program
 * isn't paused.
 */
#include "engine/device/WakeLock.h"

#include <SDL_video.h>

#include <utility>

#include "engine/device/Window.h"

namespace Engine {

static int wakeLocksThatAreOn = 0;
static bool isPausedForWakeLocks = false;

static void TellDisplay() {
  if (Window::IsHeadless()) return;
  WakeLock::IsAnyOn() && !isPausedForWakeLocks ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void WakeLock::SetIsOn(bool isOn) {
  // Repeating a wish must not count twice, or the total would no longer match the locks.
  if (std::exchange(_isOn, isOn) == isOn) return;

  wakeLocksThatAreOn += isOn ? 1 : -1;
  TellDisplay();
}

bool WakeLock::IsAnyOn() { return wakeLocksThatAreOn > 0; }

void WakeLock::SetIsProgramPaused(bool isPaused) {
  isPausedForWakeLocks = isPaused;
  TellDisplay();
}

}  // namespace Engine
