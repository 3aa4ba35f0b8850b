#pragma once

namespace Engine {

/// Calls when an X display has gone, as when somebody logs out, from wherever it was asked for something. If that
/// returns, the display's library ends the process. Other systems tell of their end by a request to quit.
void CallWhenDisplayIsGone(void (*call)());

}  // namespace Engine
