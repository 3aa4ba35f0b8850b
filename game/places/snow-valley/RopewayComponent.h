#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

/// Moves the carts that rest on a surface along a path, from whose end they come back at its start. Its direction is
/// saved in the field of FacingDirectionComponent: no prop may have both.
class RopewayComponent : public PropTag {
 public:
  /// 1 is from the first node to the last, -1 back, 0 stops.
  void SetMovementDirection(int direction);

  /// How far that cart is from the first node, along the path. The others ask about such a distance.
  float GetPositionOnPath(int cartIndex) const;
  /// Whether riders may stay on there, in the present direction.
  bool IsChildBeforeDropOffLimit(float distance) const;
  bool IsChildBetweenDropOffLimits(float distance) const;
  bool IsChildWithinVisibilityRange(float distance) const;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  struct PropPositionOnPath {
    int SegmentIndex = 0;
    float Position = 0;  // from the segment's first node
  };

  void MeasurePath();
  PropPositionOnPath FindNearestPlace(Vector2 position) const;
  PropPositionOnPath GetPlaceAt(float distance) const;
  PropPositionOnPath Moved(PropPositionOnPath place, float distance) const;
  Vector3 GetWorldPosition(PropPositionOnPath place) const;

  void SpreadCarts();
  void PlaceCarts();
  void TurnWheels(float distance) const;
  void ApplyLimits(Ref<PropComponent> cart, float distance) const;
  void SwingCarts(int direction) const;
  void FollowFirstRider() const;

  Ref<PropParent> _cartsParent;
  List<Ref<Transform>> _pathNodes;
  float _absoluteMovementSpeed = 0;  // units a second
  Vector2 _dropOffPoints;            // along the path: riders get off below x on the way back, and at y on the way up
  Vector2 _visibilityRange;          // along the path: outside it the carts' surfaces are hidden
  Shared<PropInteractionCondition> _cameraFollowCondition;  // none: it follows nobody
  float _cameraFollowOffset = 0;
  List<Ref<Transform>> _wheels;  // turn as the cable runs over them
  float _wheelRadius = 0.5f;

  int _movementDirection = 0;
  float _movementSpeed = 0;
  List<float> _pathSegments;
  float _totalPathLength = 0;
  ReadOnlyList<Ref<PropComponent>> _children;  // empty until the prop is loaded, then the surface's own list
  List<PropPositionOnPath> _childPositions;

  FIELDS(PropTag, _cartsParent, _pathNodes, _absoluteMovementSpeed, _dropOffPoints, _visibilityRange,
         _cameraFollowCondition, _cameraFollowOffset, _wheels, _wheelRadius)
};

/// A cabin of a ropeway. It is enabled only while it swings.
class RopewayCartComponent : public PropTag {
 public:
  static void ResetLocalRotation(Ref<PropComponent> prop);

  /// As from a jolt in that direction. Early in a swing it goes on with that one.
  void SwingCart(int direction);
  /// Its riders fall onto whatever is below.
  void UnstackChildren();
  void TrySetInteractionCollidersEnabled(bool isEnabled);
  void OnWithinLimitsStateChanged(bool isWithinLimits);

 protected:
  void OnInit(Shared<SavedProp>) override { SetEnabled(false); }
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void Update() override;

 private:
  void OnRiderAdded(Ref<PropComponent> rider);
  void SetAngle(float degrees);

  float _swingDuration = 1;         // seconds
  Vector2 _swingFrequencyRange;     // radians a second, at the start of a swing and at its end
  float _swingMaxAngle = 0;         // degrees
  float _allowSwingAfterPhase = 0;  // a part of the duration
  Ref<PropParent> _parentSurface;
  Ref<Collider> _tapCollider;
  Shared<PropInteractionCondition> _cameraFollowCondition;  // none: it follows nobody
  float _cameraFollowOffset = 0;

  int _swingSign = 0;
  double _swingStartTime = 0;

  FIELDS(PropTag, _swingDuration, _swingFrequencyRange, _swingMaxAngle, _allowSwingAfterPhase, _parentSurface,
         _tapCollider, _cameraFollowCondition, _cameraFollowOffset)
};

}  // namespace Corvane::World
