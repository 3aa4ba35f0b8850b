#pragma once

#include "engine/math/Bounds.h"
#include "game/Gameplay/balls/BallLaunch.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

class AudioEventData;

/// On a ball: flies it to the receiver that a character has chosen, and brings it back when nobody takes it. A flight
/// is never saved.
class BallLauncherComponent : public PropTag {
 public:
  /// After the hand that holds the ball has moved, and has pulled it along.
  static constexpr int UpdateOrder = 1;

  /// Its middle is what arrives at the target.
  Ref<Collider> BallCollider;

  /// Ignored during a flight and its return.
  void Launch(Shared<BallLaunchExecutionHandle> launchExecutionHandle);
  /// Drops it out of the hand, and holds it that far below until the launch. Only the first call acts.
  void Fall(float fallDistance);
  /// No launch will follow the fall: it is back in the hand.
  void EndFall();
  /// Gives up the flight, with the ball where it is or where it came from.
  void RemoveLaunch(bool resetPosition);
  /// Also while it returns.
  bool IsLaunched() const { return _activeLaunch != nullptr; }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Destroyed() override;
  void LateUpdate() override;

 private:
  BallLaunch::Spline BuildPath(const BallLaunchExecutionHandle& handle) const;
  void UpdateFlight();
  void OfferToReceiver(Shared<BallLaunch> launch);
  void Miss(Shared<BallLaunch> launch);
  void Return();
  /// The hand that the ball came from, unless it is gone or full.
  Ref<PropParent> FindFreeOrigin() const;
  void UpdateFall();
  void SetSortingOffset(float offset) const;
  void EndLaunch();

  Ref<AudioEventData> _bounceAudioEventData;
  AuthoredEvent<> _onTargetReached;           // the flight has ended, and nobody took the ball
  bool _resetSortingOnLaunchComplete = true;  // false leaves it in front of everything after a hand-over
  float _returnSpeed = 10;                    // times the distance that is left, a second

  Shared<BallLaunch> _activeLaunch;  // also while it returns
  Bounds _mapBounds;
  bool _falling = false;
  Vector3 _fallBeginPosition;
  Vector3 _localPositionBeforeFall;
  float _fallSpeed = 0;  // units a frame
  float _fallen = 0;
  float _fallDistance = 0;

  FIELDS(PropTag, BallCollider, _bounceAudioEventData, _onTargetReached, _resetSortingOnLaunchComplete, _returnSpeed)
};

}  // namespace Corvane::World
