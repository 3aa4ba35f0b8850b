/*
 * Places an object on a set of splines according to the camera's scroll position. The camera's x
 * plus an offset from a curve is looked up among points sorted by x, which gives a spline and a
 * place along it. LateUpdate glides there, while ForceSync jumps.
 */
#include "game/Gameplay/camera/CameraSplineFollower.h"

#include <limits>

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/SplineContainer.h"

namespace Corvane::World {

float CameraSplineFollower::GetOffsetX(float cameraXPosition) const {
  // With limits 0 and 20, a camera at 5 reads the curve at 0.25. A value of 0.5 there means 0.5
  // units, or 4 when the offset is relative and half the view is 8 wide.
  const float scrolled = InverseLerp(_cameraDragComponent->GetMinX(), _cameraDragComponent->GetMaxX(), cameraXPosition);
  const float unit = _useAbsoluteCurveOffset ? 1 : _cameraDragComponent->GetFrustumWorldSize().x / 2;
  return _cameraOffsetCurve.Evaluate(scrolled) * unit;
}

Vector3 CameraSplineFollower::GetCameraClosestPointOnSpline(float cameraXPosition) const {
  if (_lookUpPoints.IsEmpty()) return GetTransform()->GetPosition();

  const float x = cameraXPosition + GetOffsetX(cameraXPosition);
  if (x < _lookUpPoints.First().X) return _splineContainer->EvaluatePosition(_lookUpPoints.First().SplineIndex, 0);

  for (int i = 1; i < _lookUpPoints.Count(); ++i) {
    const LookUpPoint& left = _lookUpPoints[i - 1];
    const LookUpPoint& right = _lookUpPoints[i];
    if (x > right.X) continue;

    // Two points of the same spline are its ends, and x runs evenly between them: from 10 to 20,
    // an x of 13 gives 0.3. Points of different splines enclose a gap, where a tie goes to the
    // right one.
    if (left.SplineIndex == right.SplineIndex)
      return _splineContainer->EvaluatePosition(left.SplineIndex, InverseLerp(left.X, right.X, x));
    return x - left.X < right.X - x ? _splineContainer->EvaluatePosition(left.SplineIndex, 1)
                                    : _splineContainer->EvaluatePosition(right.SplineIndex, 0);
  }
  return _splineContainer->EvaluatePosition(_lookUpPoints.Last().SplineIndex, 1);
}

void CameraSplineFollower::ForceSync() {
  GetTransform()->SetPosition(GetCameraClosestPointOnSpline(_cameraDragComponent->GetScrollPositionX()));
  // The speed belongs to the old movement, and SmoothDamp would carry the object past its new
  // place with it.
  _currentSpeed = {};
}

void CameraSplineFollower::LateUpdate() {
  if (!_cameraDragComponent || !_cameraDragComponent->GetWorldCamera()) return;

  const Vector3 target = GetCameraClosestPointOnSpline(_cameraDragComponent->GetScrollPositionX());
  GetTransform()->SetPosition(SmoothDamp(GetTransform()->GetPosition(), target, _currentSpeed, _movementDamping,
                                         std::numeric_limits<float>::infinity(), Clock::GetDeltaTime()));
}

REGISTER(CameraSplineFollower::LookUpPoint)
REGISTER(CameraSplineFollower)

}  // namespace Corvane::World
