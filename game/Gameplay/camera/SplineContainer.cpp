/*
 * Turns a share of the way along a chain of cubic Bezier curves into a point in the world.
 */
#include "game/Gameplay/camera/SplineContainer.h"

#include <algorithm>

#include "engine/math/Bezier.h"
#include "engine/math/Math.h"

namespace Corvane::World {

Vector3 BezierKnot::Towards(const BezierKnot& next, float gone) const {
  return GetBezierPoint(Position, Position + TangentOut, next.Position + next.TangentIn, next.Position, gone);
}

Vector3 SplineContainer::EvaluatePosition(int splineIndex, float t) const {
  const Spline& knots = Splines[splineIndex];
  if (knots.size() < 2) return GetTransform()->TransformPoint(knots.empty() ? Vector3() : knots[0].Position);

  const int stretches = static_cast<int>(knots.size()) - 1;
  const float along = Clamp01(t) * static_cast<float>(stretches);
  // With 4 knots, 0.5 gives 1.5, halfway through the second stretch. At 1 it gives 3, where no
  // stretch begins, so the last one is used with a remainder of 1.
  const int index = std::min(FloorToInt(along), stretches - 1);
  return GetTransform()->TransformPoint(knots[index].Towards(knots[index + 1], along - static_cast<float>(index)));
}

REGISTER(BezierKnot)
REGISTER(SplineContainer)

}  // namespace Corvane::World
