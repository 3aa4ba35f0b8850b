#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/Frame.h"
#include "engine/device/Application.h"
#include "engine/run/Script.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "native/desktop/DesktopPhone.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Testing {

/// Ends the run that is going on, if any, and begins one on the desktop's phone with the same persistent folder.
inline Native::DesktopPhone& RestartOnDesktop(std::string_view settingsJson = "{}") {
  Engine::Frame::Reset();
  Native::PhoneSettings settings{.AppVersion = "1.2.3"};
  settings.Change(settingsJson, Native::DesktopPhone::GetFolder());
  Native::Phone::Install(Engine::MakeShared<Native::DesktopPhone>(settings));
  return static_cast<Native::DesktopPhone&>(Native::Phone::Get());
}

/// Plays lines of a script.
inline void PlayLines(std::string_view lines) { Engine::Script("lines", lines).Play(); }

}  // namespace Testing
