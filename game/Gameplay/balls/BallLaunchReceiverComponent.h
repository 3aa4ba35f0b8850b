#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/data/actions/BallLaunchCharacterAction.h"

namespace Corvane::World {

class BallLaunch;

/// Base of what a ball can be aimed at. A throw chooses the nearest of its type that can receive.
class BallLaunchReceiverComponent : public PropTag {
 public:
  BallLaunchCharacterAction::BallLaunchType ValidLaunchType = BallLaunchCharacterAction::BallLaunchType::Foot;
  /// Its forward axis is that of the cone; unturned, it takes balls from every side.
  Ref<Transform> BallTarget;
  /// For a throw that is meant to miss. May be none.
  Ref<Transform> MissTarget;

  /// Whether it lies on the side to which the ball is thrown, and faces it. Distance is the action's business.
  virtual bool CanReceiveBall(Ref<PropComponent> ball, Vector3 launchDirection);
  /// A flight towards it has ended without a hand-over.
  virtual void OnBallReturned(Ref<PropComponent> /*ball*/) {}
  /// Asked in every frame of the flight. True ends it: the ball is the receiver's.
  virtual bool TryLaunchHandover(Shared<BallLaunch> launch) = 0;

  bool IsInsideCone(Ref<PropComponent> ball) const;

 private:
  Vector2 GetOffsetFromTarget(Ref<PropComponent> ball) const;
  bool IsWithinConeAngle(Vector2 offset) const;

  float _coneDistance = 3;
  float _coneAngle = 90;                // degrees, from side to side
  float _launchDirectionTolerance = 0;  // units that the target may lie behind the ball

  FIELDS(PropTag, ValidLaunchType, BallTarget, MissTarget, _coneDistance, _coneAngle, _launchDirectionTolerance)
};

}  // namespace Corvane::World
