/*
 * Holds the settings of a ball launch as plain data: the kind of launch, the moments in the
 * animation at which the ball moves, its flight and its bounces. Nothing here moves a ball. The
 * setters store what they get without a range check, so whoever sets a value must keep it within
 * the range that its field describes.
 */
#pragma once

#include "game/data/actions/CharacterPlacementAction.h"

namespace Corvane::World {

/// Kicks or throws a ball to another character.
class BallLaunchCharacterAction : public CharacterPlacementAction {
 public:
  MEMBER_ENUM(BallLaunchType, Foot, Hand, Snowball);

  BallLaunchType GetLaunchType() const { return _launchType; }
  void SetLaunchType(BallLaunchType value) { _launchType = value; }
  float GetAnimationStartDelay() const { return _animationStartDelay; }
  void SetAnimationStartDelay(float value) { _animationStartDelay = value; }
  // Negative by default, so compare it with 0 before using it as a point in the animation.
  float GetAnimationTimeFallThreshold() const { return _animationTimeFallThreshold; }
  void SetAnimationTimeFallThreshold(float value) { _animationTimeFallThreshold = value; }
  float GetAnimationTimeLaunchThreshold() const { return _animationTimeLaunchThreshold; }
  void SetAnimationTimeLaunchThreshold(float value) { _animationTimeLaunchThreshold = value; }
  float GetSpeed() const { return _speed; }
  void SetSpeed(float value) { _speed = value; }
  float GetDrag() const { return _drag; }
  void SetDrag(float value) { _drag = value; }
  float GetMaxLaunchLife() const { return _maxLaunchLife; }
  void SetMaxLaunchLife(float value) { _maxLaunchLife = value; }
  float GetMinBounceDistance() const { return _minBounceDistance; }
  void SetMinBounceDistance(float value) { _minBounceDistance = value; }
  bool ShouldBounce() const { return _shouldBounce; }
  void SetShouldBounce(bool value) { _shouldBounce = value; }
  bool ShouldReturn() const { return _shouldReturn; }
  void SetShouldReturn(bool value) { _shouldReturn = value; }
  bool GetMissTarget() const { return _missTarget; }
  void SetMissTarget(bool value) { _missTarget = value; }
  float GetMaxReceiverDistance() const { return _maxReceiverDistance; }
  void SetMaxReceiverDistance(float value) { _maxReceiverDistance = value; }
  float GetArcDistanceRatio() const { return _arcDistanceRatio; }
  void SetArcDistanceRatio(float value) { _arcDistanceRatio = value; }
  bool GetMaintainBounceY() const { return _maintainBounceY; }
  void SetMaintainBounceY(bool value) { _maintainBounceY = value; }

 private:
  BallLaunchType _launchType = BallLaunchType::Foot;
  float _animationStartDelay = 0;              // seconds
  float _animationTimeFallThreshold = -1;      // part of the animation at which the ball drops; only if above 0
  // With the default and an animation of 2 seconds, the ball flies off after 1.4 seconds.
  float _animationTimeLaunchThreshold = 0.7f;  // and at which it flies off
  // Speed, drag and life start at 0, and nothing here puts a usable value in their place.
  float _speed = 0;
  float _drag = 0;
  float _maxLaunchLife = 0;  // seconds
  float _minBounceDistance = 0;
  bool _shouldBounce = true;
  bool _shouldReturn = true;
  bool _missTarget = false;
  float _maxReceiverDistance = 20;
  // At 0.25, a throw over a length of 8 rises to a height of 2; at 0 it has no arc.
  float _arcDistanceRatio = 0;  // the height of the arc as a part of its length
  bool _maintainBounceY = false;

  // The base comes first, then each field of this class; a field added above belongs in this list
  // too.
  FIELDS(CharacterPlacementAction, _launchType, _animationStartDelay, _animationTimeFallThreshold,
         _animationTimeLaunchThreshold, _speed, _drag, _maxLaunchLife, _minBounceDistance, _shouldBounce, _shouldReturn,
         _missTarget, _maxReceiverDistance, _arcDistanceRatio, _maintainBounceY)
};

}  // namespace Corvane::World
