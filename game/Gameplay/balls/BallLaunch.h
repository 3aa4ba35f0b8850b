#pragma once

#include <vector>

#include "engine/core/Shared.h"
#include "game/Gameplay/camera/SplineContainer.h"

namespace Corvane::World {

class BallLaunchExecutionHandle;
class PropComponent;

/// One flight of a ball along its arcs, in the world.
class BallLaunch : public SharedObject {
 public:
  using Spline = SplineContainer::Spline;

  /// In the last update the ball came into another arc.
  bool BounceDetected = false;
  /// Units a second, as it really moved in the last update.
  float EffectiveSpeed = 0;
  Shared<World::BallLaunchExecutionHandle> BallLaunchExecutionHandle;
  const bool ShouldReturn;
  Ref<PropComponent> BallProp;
  Vector3 BeginPosition;

  /// Throws OutOfRangeError for a spline without knots.
  BallLaunch(Shared<World::BallLaunchExecutionHandle> launchExecutionHandle, Ref<PropComponent> ballProp, Spline spline,
             float maxLife, bool shouldReturn);

  /// Until the ball stands still or its time is over. The first update always runs.
  bool IsAlive() const;
  float GetNormalizedTime() const { return _totalTime / _maxLife; }
  void Terminate();
  /// Moves the ball. It is at the last knot once it has gone the straight distance to there.
  void UpdateTime(float deltaTime);
  /// The point at a part of the path's length, from 0 to 1, and the arc that it lies in.
  Vector3 EvaluatePosition(float t, int& curveIndex) const;

  static const BezierKnot& GetElementAtIndex(const Spline& knots, int index);

 private:
  static constexpr int StepsPerArc = 16;

  Spline _spline;
  std::vector<float> _lengths;  // of the path up to each step of each arc
  Vector3 _endPosition;
  float _maxLife;  // seconds
  float _speed;    // units a second
  float _distanceTravelled = 0;
  float _totalTime = 0;
  int _previousCurveIndex = 0;
};

}  // namespace Corvane::World
