#pragma once

#include "engine/math/Bounds.h"

namespace Engine {

class Renderer;

/// What moves so slowly that nobody sees a single step takes twenty a second, all renderers at once. So people may
/// breathe, and yet most frames have little to draw.
class SlowMotion {
 public:
  /// So far may something go between two steps, in units: less than a pixel, as places are seen.
  static constexpr float Unseen = 0.01f;

  /// Where a renderer whose shape has these bounds is drawn in this frame.
  static Matrix4 FindPlace(const Renderer& renderer, const Bounds& bounds, const Matrix4& toWorld);
  static void Forget(const Renderer& renderer);

  /// Whether all take one in this frame.
  static bool IsStepDue();
};

}  // namespace Engine
