#pragma once

#include <vector>

namespace Engine {

/// What the desktop tells the application, beside what hands do.
enum class SystemNotice { Quit, Paused, Resumed, FocusLost, FocusGained, LowMemory };

/// Empties the window's queue of events: fingers, mouse and keys go to `InputFeed`, the rest is returned in order.
std::vector<SystemNotice> ReadSystemEvents();

}  // namespace Engine
