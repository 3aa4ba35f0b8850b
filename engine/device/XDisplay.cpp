#include "engine/device/XDisplay.h"

#include <X11/Xlib.h>

#include <utility>

namespace Engine {

static void (*callWhenDisplayIsGone)() = nullptr;

void CallWhenDisplayIsGone(void (*call)()) {
  callWhenDisplayIsGone = call;
  XSetIOErrorHandler([](Display* display) {
    // Whatever is asked of it meanwhile only fails.
    XSetIOErrorExitHandler(
        display, [](Display*, void*) {}, nullptr);
    if (const auto callOnce = std::exchange(callWhenDisplayIsGone, nullptr)) callOnce();
    return 0;
  });
}

}  // namespace Engine
