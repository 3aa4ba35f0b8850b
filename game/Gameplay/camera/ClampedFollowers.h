#pragma once

#include <optional>
#include <vector>

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Lets an object go along with the camera for a short way. It takes its resting place in the map's first frame.
class HorizontalCameraFollowWithClamp : public PropTag {
 protected:
  void Update() override;

 private:
  Ref<Transform> _targetTransform;
  float _minOffset = 0;  // units from the resting place
  float _maxOffset = 0;
  float _lerpFactor = 1;  // of the camera's distance from there

  std::optional<float> _initialXPosition;

  FIELDS(PropTag, _targetTransform, _minOffset, _maxOffset, _lerpFactor)
};

/// Leans objects towards whatever is being carried, as the eyes of a portrait do.
class FollowDraggedObjectsWithClamp : public PropTag {
 public:
  /// Takes the resting places anew.
  void Initialize();
  /// The pivot's place when nothing is carried, or the camera's x at its height.
  Vector3 GetAverageDraggedObjectsPosition() const;

 protected:
  void Update() override;

 private:
  bool _followCameraIfNothingIsBeingDragged = false;
  Ref<Transform> _pivotTransform;
  List<Ref<Transform>> _targetTransforms;
  float _minXOffset = 0;  // units from the resting place
  float _maxXOffset = 0;
  float _minYOffset = 0;
  float _maxYOffset = 0;
  float _lerpFactor = 1;  // of the way from the pivot to what is carried

  std::vector<Vector3> _initialPositions;  // below their parents, which may be moved

  FIELDS(PropTag, _followCameraIfNothingIsBeingDragged, _pivotTransform, _targetTransforms, _minXOffset, _maxXOffset,
         _minYOffset, _maxYOffset, _lerpFactor)
};

}  // namespace Corvane::World
