#pragma once

#include "game/data/actions/CharacterPlacementAction.h"

namespace Corvane::World {

/// Kicks or throws a ball to another character.
class BallLaunchCharacterAction : public CharacterPlacementAction {
 public:
  MEMBER_ENUM(BallLaunchType, Foot, Hand, Snowball);

  BallLaunchType GetLaunchType() const { return _launchType; }
  float GetAnimationStartDelay() const { return _animationStartDelay; }
  float GetAnimationTimeFallThreshold() const { return _animationTimeFallThreshold; }
  float GetAnimationTimeLaunchThreshold() const { return _animationTimeLaunchThreshold; }
  float GetSpeed() const { return _speed; }
  float GetDrag() const { return _drag; }
  float GetMaxLaunchLife() const { return _maxLaunchLife; }
  float GetMinBounceDistance() const { return _minBounceDistance; }
  bool ShouldBounce() const { return _shouldBounce; }
  bool ShouldReturn() const { return _shouldReturn; }
  bool GetMissTarget() const { return _missTarget; }
  float GetMaxReceiverDistance() const { return _maxReceiverDistance; }
  float GetArcDistanceRatio() const { return _arcDistanceRatio; }
  bool GetMaintainBounceY() const { return _maintainBounceY; }

 private:
  BallLaunchType _launchType = BallLaunchType::Foot;
  float _animationStartDelay = 0;              // seconds
  float _animationTimeFallThreshold = -1;      // part of the animation at which the ball drops; only if above 0
  float _animationTimeLaunchThreshold = 0.7f;  // and at which it flies off
  float _speed = 0;
  float _drag = 0;
  float _maxLaunchLife = 0;  // seconds
  float _minBounceDistance = 0;
  bool _shouldBounce = true;
  bool _shouldReturn = true;
  bool _missTarget = false;
  float _maxReceiverDistance = 20;
  float _arcDistanceRatio = 0;  // the height of the arc as a part of its length
  bool _maintainBounceY = false;

  FIELDS(CharacterPlacementAction, _launchType, _animationStartDelay, _animationTimeFallThreshold,
         _animationTimeLaunchThreshold, _speed, _drag, _maxLaunchLife, _minBounceDistance, _shouldBounce, _shouldReturn,
         _missTarget, _maxReceiverDistance, _arcDistanceRatio, _maintainBounceY)
};

}  // namespace Corvane::World
