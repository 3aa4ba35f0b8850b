/*
 * Decides whether a point takes a prop and where that comes to rest: at the point itself or, for a
 * line, at the spot on it nearest to the drop.
 */
#include "game/Gameplay/surfaces/SnapPoint.h"

#include "engine/math/Math.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/util/VectorExtensions.h"

namespace Corvane::World {

bool SnapPoint::CheckCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  return HasRoom() && Wants(thisProp, otherProp);
}

bool SnapPoint::Wants(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  return Passes(_condition, thisProp, otherProp);
}

Vector3 SnapPoint::GetFallPosition(Vector3) const { return GetTransform()->GetPosition(); }

FallTarget SnapPoint::GetPropParentWithFallPosition(Ref<PropComponent>, Vector3 worldPosition) {
  return {this, GetFallPosition(worldPosition)};
}

SnapLine::Ends SnapLine::GetStartEndPositions() const {
  const Vector3 middle = GetTransform()->GetPosition();
  // Half the length to either side, turned by the line's own angle alone: length 4 at 0 degrees
  // around x 10 runs from x 8 to x 12.
  const Vector3 half(Rotated({_lineLength / 2, 0}, _lineRotation), 0);
  return {middle - half, middle + half};
}

Vector3 SnapLine::GetFallPosition(Vector3 worldPosition) const {
  const auto [start, end] = GetStartEndPositions();
  return {Vector2(VectorExtensions::GetClosestPointOnLine(worldPosition, start, end)), 0};
}

REGISTER(SnapPoint)
REGISTER(SnapLine)

}  // namespace Corvane::World
