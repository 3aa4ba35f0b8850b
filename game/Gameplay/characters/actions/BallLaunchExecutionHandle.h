#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "game/Gameplay/characters/actions/IActionExecutionHandle.h"

namespace Corvane::World {

class BallLaunchCharacterAction;
class BallLaunchReceiverComponent;
class BallLauncherComponent;
class CharacterPropComponent;
class PropComponent;
class PropParent;
class StateHelperBehaviour;

/// A kick or a throw: chooses the receiver, and hands the ball to its launcher at the right moment of the animation.
/// It lasts until the flight has an outcome; until then the ball can't be picked up.
class BallLaunchExecutionHandle : public IAsyncActionExecutionHandle {
 public:
  enum class ExecutionState { Created, Started, Launched, Completed, Aborted };

  /// Throws OutOfRangeError for an action that is for neither hand.
  BallLaunchExecutionHandle(Ref<BallLaunchCharacterAction> action, Ref<CharacterPropComponent> launchingCharacter,
                            Ref<PropComponent> ballProp);

  Ref<BallLaunchCharacterAction> GetBallLaunchCharacterAction() const { return _action; }
  /// May be none.
  Ref<BallLaunchReceiverComponent> GetBallLaunchReceiverComponent() const { return _receiver; }
  Ref<BallLauncherComponent> GetBallLauncherComponent() const { return _launcher; }
  /// The hand that held the ball.
  Ref<PropParent> GetOriginalParent() const { return _originalParent; }
  /// To the side of that hand.
  Vector3 GetLaunchDirection() const;
  bool HasLaunched(Ref<PropComponent> prop) const { return _state == ExecutionState::Launched && prop == _ballProp; }

  void Execute() override {}
  /// Before the start delay is over it raises nothing.
  void Abort() override;
  void Update() override;
  /// The receiver has taken the ball.
  void NotifyCompleted();

 private:
  Ref<BallLaunchReceiverComponent> ChooseReceiver() const;
  void FollowAnimation(float normalizedTime);
  void HandleStateExit();
  void SetBallFree(bool isFree) const;
  void Unsubscribe();

  Ref<BallLaunchCharacterAction> _action;
  Ref<CharacterPropComponent> _launchingCharacter;
  Ref<PropComponent> _ballProp;
  Ref<BallLauncherComponent> _launcher;
  Ref<PropParent> _originalParent;
  Ref<BallLaunchReceiverComponent> _receiver;
  Connection _stateUpdate;
  Connection _stateExit;
  float _animationStartTimer = 0;
  ExecutionState _state = ExecutionState::Created;
};

}  // namespace Corvane::World
