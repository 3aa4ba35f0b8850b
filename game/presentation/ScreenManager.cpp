/*
 * Compares the window's size with the remembered one each frame and raises the event on a
 * difference; the size at creation raises nothing.
 */
#include "game/presentation/ScreenManager.h"

#include "engine/device/Window.h"

namespace Corvane::World {

void ScreenManager::Created() { _screenSize = Window::GetSize(); }

void ScreenManager::Update() {
  if (_screenSize == Window::GetSize()) return;
  _screenSize = Window::GetSize();
  OnScreenSizeChanged.Raise(Window::GetWidth(), Window::GetHeight());
}

REGISTER(ScreenManager)

}  // namespace Corvane::World
