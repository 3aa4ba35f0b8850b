#pragma once

#include <vector>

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
  /// The same for the points of a line in the world.
  static const std::vector<Vector3>& FindPath(const Renderer& renderer, std::vector<Vector3> path);
  static void Forget(const Renderer& renderer);

  /// Whether all take one in this frame.
  static bool IsStepDue();
};

}  // namespace Engine
