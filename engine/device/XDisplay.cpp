#include "engine/device/XDisplay.h"

#include <X11/Xlib.h>

#include <utility>

namespace Engine {

static void (*callWhenDisplayIsGone)() = nullptr;

void CallWhenDisplayIsGone(void (*call)()) {
  callWhenDisplayIsGone = call;
  XSetIOErrorHandler([](Display* display) {
    // What the call below still asks of the lost display then fails, instead of ending the process.
    XSetIOErrorExitHandler(
        display, [](Display*, void*) {}, nullptr);
    if (const auto callOnce = std::exchange(callWhenDisplayIsGone, nullptr)) callOnce();
    return 0;
  });
}

}  // namespace Engine
