#pragma once

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

struct BuildInfo {
  static constexpr bool IsIos = false;
};

struct AppVersion {
  /// As the phone reports it; saved maps carry it.
  static Text Get();
};

/// Densities in dots an inch, for displays that may not know theirs.
struct DeviceInfo {
  static float GetScreenDPI(float fallbackDpi);
  /// Of the picture, which in full screen may have fewer pixels than the glass.
  static float GetRenderDPI(float fallbackDpi);
};

}  // namespace Corvane::World
