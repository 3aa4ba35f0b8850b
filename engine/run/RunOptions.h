#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/device/Window.h"

namespace Engine {

/// How the program was asked to run. It outlasts a reset of the engine.
struct RunOptions {
  std::string Scene;  // the first one
  WindowSettings Screen;
  bool IsHeadless = false;
  bool IsRealTime = false;
  bool ChecksDrawing = false;
  bool WantsHelp = false;
  std::optional<uint64_t> Seed;
  DateTime Now{2026, 1, 1, 12, 0, 0, DateTimeKind::Utc};  // where the virtual clock starts

  std::filesystem::path ScriptFile;
  int FirstScriptLine = 1;
  std::filesystem::path OutputFolder = ".";

  static RunOptions& Get();
};

}  // namespace Engine
