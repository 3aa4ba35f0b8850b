#pragma once

#include <string>

#include "engine/core/Shared.h"
#include "engine/math/Bounds.h"
#include "game/util/Namespaces.h"

namespace Engine {
struct Pixels;
}

namespace Corvane::World {

class GameplaySession;

/// Takes a picture of a whole location, on which others can draw where children touched it. The letter to support
/// brings it along.
class HeatmapScreenshotTaker {
 public:
  /// Pixels.
  static constexpr int Width = 2048;
  static constexpr int LargestHeight = 4096;

  /// All that the location's camera may show, as "heatmap_MAP_TIME.png", and in a text beside it where that lies.
  /// Outside a location it throws InvalidOperationError.
  static void CreateHeatmapScreenshot();

  /// Of the location that is being played. Throws outside one.
  static Shared<GameplaySession> GetGameplaySession();

 private:
  static std::string NewFileName();
  static void SaveToFile(const Pixels& screenshot, const Bounds& bounds);
};

}  // namespace Corvane::World
