#pragma once

#include <vector>

#include "engine/math/Bounds.h"

namespace Engine {

class Renderer;
class Texture;

/// What moves so slowly that nobody sees a single step takes twenty a second, all renderers at once. So people may
/// breathe, and yet most frames have little to draw.
class SlowMotion {
 public:
  /// So far, in units, may something go by now without being drawn anew: less than a pixel, as places are seen, and
  /// when all take a step, less than a quarter of one.
  static float GetUnseenWay() { return IsStepDue() ? 0.003f : 0.0125f; }

  /// Where a renderer is drawn in this frame whose picture, if it has one, fills a shape with these bounds.
  static Matrix4 FindPlace(const Renderer& renderer, Bounds bounds, const Texture* picture, const Matrix4& toWorld);
  /// The same for the points of a line in the world.
  static const std::vector<Vector3>& FindPath(const Renderer& renderer, std::vector<Vector3> path);
  static void Forget(const Renderer& renderer);

  /// Whether all take one in this frame.
  static bool IsStepDue();
};

}  // namespace Engine
