#pragma once

#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CameraDragComponent;
class SplineContainer;

/// Travels along splines as the camera scrolls, as the sun does over the world map.
class CameraSplineFollower : public PropTag {
 public:
  /// A spline begins or ends at this world x.
  struct LookUpPoint : Record {
    float X = 0;
    int SplineIndex = 0;

    FIELDS(Record, X, SplineIndex)
  };

  void SetCameraDragComponent(Ref<CameraDragComponent> cameraDrag) { _cameraDragComponent = cameraDrag; }
  /// From left to right.
  void OverrideLookUpPoints(List<LookUpPoint> points) { _lookUpPoints = std::move(points); }
  /// Is there at once.
  void ForceSync();
  /// Between two splines, the nearer end.
  Vector3 GetCameraClosestPointOnSpline(float cameraXPosition) const;

 protected:
  void LateUpdate() override;

 private:
  float GetOffsetX(float cameraXPosition) const;

  Ref<CameraDragComponent> _cameraDragComponent;
  Ref<SplineContainer> _splineContainer;
  Curve _cameraOffsetCurve;             // how far it is ahead of the camera, from the left limit (0) to the right (1)
  bool _useAbsoluteCurveOffset = true;  // in units; else in halves of the view
  float _movementDamping = 0.1f;        // seconds
  List<LookUpPoint> _lookUpPoints;

  Vector3 _currentSpeed;

  FIELDS(PropTag, _cameraDragComponent, _splineContainer, _cameraOffsetCurve, _useAbsoluteCurveOffset, _movementDamping,
         _lookUpPoints)
};

}  // namespace Corvane::World
