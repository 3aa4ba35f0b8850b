#pragma once

#include <vector>

#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A point that a spline passes. The tangents lead from it to its two handles; without any the way is straight.
struct BezierKnot : Record {
  Vector3 Position;
  Vector3 TangentIn;
  Vector3 TangentOut;

  /// A point of the curve from here to the next knot, from 0 to 1.
  Vector3 Towards(const BezierKnot& next, float gone) const;

  FIELDS(Record, Position, TangentIn, TangentOut)
};

/// Curved ways in its object's space.
class SplineContainer : public Component {
 public:
  using Spline = std::vector<BezierKnot>;

  List<Spline> Splines;

  /// In the world. From 0 to 1, of which each stretch between two knots has an equal part.
  Vector3 EvaluatePosition(int splineIndex, float t) const;

  FIELDS(Component, Splines)
};

}  // namespace Corvane::World
