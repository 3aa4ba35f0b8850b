#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class SlopeBehaviourComponent;

/// Skis, a board or a sledge: on a slope it points downhill and its riders act, and at the foot it glides out onto the
/// ground. It is enabled only during that glide.
class SkiComponent : public PropTag {
 public:
  /// What those who stand on it do now; -1 for nothing.
  int GetAnimationActionIndex() const;

  // For the slope

  void OnLandedOnSlope(Ref<SlopeBehaviourComponent> slope);
  void OnReachedSlopeEnd();
  void OnRemovedFromSlope();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  void OnParentChanged(Ref<PropParent> surface);
  void OnRiderLanded(Ref<PropComponent> rider);
  void SetAnimation(Ref<PropComponent> rider, int actionIndex) const;
  void SetAnimationOfAll(int actionIndex) const;
  Vector2 FindPlaceToStop() const;
  void ShowGlide(float progress);

  bool _slopesRight = false;  // it is drawn for a slope that rises to the right, so pointing left
  Ref<PropParent> _attachSurface;
  int _animationActionIndex = -1;
  bool _tiltOnSlope = false;
  float _slopeTiltAngleMultiplier = 1;
  float _finishTime = 0;  // seconds
  float _finishDistance = 0;

  bool _isOnSlope = false;
  Ref<SlopeBehaviourComponent> _currentSlopeBehaviour;
  Vector2 _finishStartPosition;
  Vector2 _finishEndPosition;
  Quaternion _finishStartRotation;
  Quaternion _finishEndRotation;
  float _finishTimer = 0;

  FIELDS(PropTag, _slopesRight, _attachSurface, _animationActionIndex, _tiltOnSlope, _slopeTiltAngleMultiplier,
         _finishTime, _finishDistance)
};

}  // namespace Corvane::World
