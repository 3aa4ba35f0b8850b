/*
 * Passes text to and from the SDL clipboard, or a string of its own while headless.
 */
#include "engine/device/Clipboard.h"

#include <SDL.h>

#include <memory>

#include "engine/core/Frame.h"
#include "engine/device/Window.h"

namespace Engine {
namespace {
std::string headlessClipboard;
}  // namespace

std::string Clipboard::GetText() {
  if (Window::IsHeadless()) return headlessClipboard;
  // SDL hands over memory that the caller must free; the text is copied into the result before
  // that happens.
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

void Clipboard::SetText(const std::string& text) {
  if (Window::IsHeadless()) {
    headlessClipboard = text;
  } else {
    SDL_SetClipboardText(text.c_str());
  }
}

ON_RESET(Engine, [] { headlessClipboard.clear(); })

}  // namespace Engine
