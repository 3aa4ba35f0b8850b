#include "game/Gameplay/camera/SplineContainer.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Corvane::World {

Vector3 SplineContainer::EvaluatePosition(int splineIndex, float t) const {
  const Spline& knots = Splines[splineIndex];
  if (knots.size() < 2) return GetTransform()->TransformPoint(knots.empty() ? Vector3() : knots[0].Position);

  const int stretches = static_cast<int>(knots.size()) - 1;
  const float along = Clamp01(t) * static_cast<float>(stretches);
  const int index = std::min(FloorToInt(along), stretches - 1);
  const BezierKnot& from = knots[index];
  const BezierKnot& to = knots[index + 1];

  const float gone = along - static_cast<float>(index), left = 1 - gone;
  return GetTransform()->TransformPoint(
      left * left * left * from.Position + 3 * left * left * gone * (from.Position + from.TangentOut) +
      3 * left * gone * gone * (to.Position + to.TangentIn) + gone * gone * gone * to.Position);
}

REGISTER(BezierKnot)
REGISTER(SplineContainer)

}  // namespace Corvane::World
