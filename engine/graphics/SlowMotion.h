#pragma once

#include <vector>

#include "engine/math/Bounds.h"

namespace Engine {

class Texture;

/// Where a renderer is shown. What moves so slowly that nobody sees a single step takes fifteen a second, and what is a
/// little faster thirty, all renderers in the same frames. So people may breathe, and yet most frames have little to
/// draw.
class SlowMotion {
 public:
  /// So far, in units, may something go by now without being drawn anew: less than a pixel, half of that when the
  /// faster ones take a step, and a quarter when all do.
  static float GetUnseenWay();

  /// Where it is drawn in this frame if its picture, should it have one, fills a shape with these bounds.
  const Matrix4& FindPlace(Bounds bounds, const Texture* picture, const Matrix4& toWorld);
  /// Where the points of a line in the world are drawn in this frame.
  const std::vector<Vector3>& FindPath(std::vector<Vector3> path);

  /// Whether all take a step in this frame.
  static bool IsStepDue();

 private:
  Matrix4 _toWorld{0};
  std::vector<Vector3> _path;
};

}  // namespace Engine
