#include "game/Gameplay/characters/actions/BallLaunchExecutionHandle.h"

#include <limits>

#include "engine/core/Clock.h"
#include "game/Gameplay/balls/BallLaunchReceiverComponent.h"
#include "game/Gameplay/balls/BallLauncherComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

BallLaunchExecutionHandle::BallLaunchExecutionHandle(Ref<BallLaunchCharacterAction> action,
                                                     Ref<CharacterPropComponent> launchingCharacter,
                                                     Ref<PropComponent> ballProp)
    : _action(action),
      _launchingCharacter(launchingCharacter),
      _ballProp(ballProp),
      _launcher(ballProp->GetTag<BallLauncherComponent>()),
      _originalParent(ballProp->GetParentSurface()) {
  _receiver = ChooseReceiver();

  const Shared<StateHelperBehaviour> helper = ActionUtils::RequireStateHelper(launchingCharacter, *this, action);
  _stateExit = helper->WhenLeft(this, [this] { HandleStateExit(); });
  _stateUpdate = helper->StateUpdate.Add(
      this, [this](Ref<Animator>, AnimatorStateInfo state, int) { FollowAnimation(state.NormalizedTime); });
}

Vector3 BallLaunchExecutionHandle::GetLaunchDirection() const {
  if (_action->GetPlacementType() == CharacterActionPlacementType::InRightHand) return {1, 0, 0};
  if (_action->GetPlacementType() == CharacterActionPlacementType::InLeftHand) return {-1, 0, 0};
  throw OutOfRangeError("A ball is launched from a hand, but not by " + _action->GetId().ToString());
}

Ref<BallLaunchReceiverComponent> BallLaunchExecutionHandle::ChooseReceiver() const {
  const Vector3 direction = GetLaunchDirection();
  const Shared<GlobalPropTagCollection> tags = _ballProp->GetGameplaySession()->GetGlobalPropTagCollection();

  Ref<BallLaunchReceiverComponent> nearest;
  float bestDistance = std::numeric_limits<float>::max();
  for (Ref<BallLaunchReceiverComponent> candidate : tags->FindAll<BallLaunchReceiverComponent>()) {
    if (candidate->ValidLaunchType != _action->GetLaunchType()) continue;
    const float distance =
        glm::distance(_ballProp->GetTransform()->GetPosition(), candidate->BallTarget->GetPosition());
    if (distance >= bestDistance || distance > _action->GetMaxReceiverDistance()) continue;
    if (!candidate->CanReceiveBall(_ballProp, direction)) continue;
    nearest = candidate;
    bestDistance = distance;
  }
  return nearest;
}

void BallLaunchExecutionHandle::Update() {
  if (_state != ExecutionState::Created) return;
  _animationStartTimer += Clock::GetDeltaTime();
  if (_animationStartTimer < _action->GetAnimationStartDelay()) return;

  _state = ExecutionState::Started;
  SetBallFree(false);
  _launchingCharacter->GetCharacterAnimatorController()->SetActionIndex(_action->GetActionAnimationIndex());
}

void BallLaunchExecutionHandle::FollowAnimation(float normalizedTime) {
  if (_state != ExecutionState::Started) return;

  constexpr float fromHandToFoot = 1;
  const float fallThreshold = _action->GetAnimationTimeFallThreshold();
  if (normalizedTime >= _action->GetAnimationTimeLaunchThreshold()) {
    _state = ExecutionState::Launched;
    SetBallFree(false);
    _launcher->Launch(this);
  } else if (fallThreshold > 0 && normalizedTime >= fallThreshold) {
    _launcher->Fall(fromHandToFoot);
  }
}

void BallLaunchExecutionHandle::HandleStateExit() {
  if (_state != ExecutionState::Started) return;
  Abort();
  _originalParent->ForceAddChild(_ballProp, _originalParent->GetTransform()->GetPosition(), true);
}

void BallLaunchExecutionHandle::Abort() {
  Unsubscribe();
  if (_state == ExecutionState::Created || _state == ExecutionState::Aborted) return;

  if (_state == ExecutionState::Started && _launcher) _launcher->EndFall();
  _state = ExecutionState::Aborted;
  OnAbort.Raise(this);
  SetBallFree(true);
}

void BallLaunchExecutionHandle::NotifyCompleted() {
  if (_state != ExecutionState::Started && _state != ExecutionState::Launched) return;

  Unsubscribe();
  _state = ExecutionState::Completed;
  SetBallFree(true);
  OnComplete.Raise(this);
}

void BallLaunchExecutionHandle::SetBallFree(bool isFree) const {
  if (!_ballProp) return;
  _ballProp->GetGravityComponent()->SetEnabled(isFree);
  _ballProp->GetMovableComponent()->SetEnabled(isFree);
}

void BallLaunchExecutionHandle::Unsubscribe() {
  _stateExit.Disconnect();
  _stateUpdate.Disconnect();
}

class BallLaunchStateHelperIdentifier : public IStateHelperBehaviourIdentifier {
  bool Identify(const IAsyncActionExecutionHandle& identifier) const override {
    const auto* handle = dynamic_cast<const BallLaunchExecutionHandle*>(&identifier);
    return handle && _launchAction && handle->GetBallLaunchCharacterAction() == _launchAction;
  }

  Ref<BallLaunchCharacterAction> _launchAction;

  FIELDS(IStateHelperBehaviourIdentifier, _launchAction)
};

REGISTER(BallLaunchStateHelperIdentifier)

}  // namespace Corvane::World
