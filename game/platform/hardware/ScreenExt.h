#pragma once

#include <optional>

#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Densities in dots an inch; none when neither the phone nor the engine knows.
class ScreenExt {
 public:
  /// Of the glass. Asked once, and again only when forced.
  static std::optional<float> GetScreenDPI(bool forceQuery);
  /// Of the picture, which in full screen may have fewer pixels than the glass.
  static std::optional<float> GetRenderDPI(bool forceQuery);
  /// The share of the glass's density that a picture has which is stretched over it.
  static float GetRenderScale(Vector2 pictureSize, Vector2 displaySize);

  static void Reset();

 private:
  static bool _queriedScreenDPI;
  static std::optional<float> _cachedScreenDPI;
};

}  // namespace Corvane::Enterprise
