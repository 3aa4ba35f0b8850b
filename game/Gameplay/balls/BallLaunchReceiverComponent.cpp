/*
 * Decides whether a thrown ball can be aimed at a receiver, and what happens when it gets there.
 * CanReceiveBall is the test for the choice of a target: it compares the direction of the throw
 * and the receiver's cone with the place of the ball. During the flight TryLaunchHandover is asked
 * again and again until it returns true, and each receiver has its own test of contact there. All
 * the geometry is flat, in x and y, and starts from BallTarget.
 */
#include "game/Gameplay/balls/BallLaunchReceiverComponent.h"

#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/balls/BallLauncherComponent.h"
#include "game/Gameplay/characters/actions/BallLaunchExecutionHandle.h"
#include "game/Gameplay/destroyers/DestroyerComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/looks/NumericCounterComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

bool BallLaunchReceiverComponent::CanReceiveBall(Ref<PropComponent> ball, Vector3 launchDirection) {
  if (!ball || !BallTarget) return false;
  const Vector2 offset = GetOffsetFromTarget(ball);
  // The offset points from the target to the ball, so a target ahead gives a negative product. A
  // ball 5 units left of the target and thrown right along (1, 0) gives -5 and passes; thrown left
  // it gives 5 and fails at a tolerance of 0.
  return glm::dot(Vector2(launchDirection), offset) <= _launchDirectionTolerance && IsWithinConeAngle(offset);
}

bool BallLaunchReceiverComponent::IsInsideCone(Ref<PropComponent> ball) const {
  if (!ball || !BallTarget) return false;
  const Vector2 offset = GetOffsetFromTarget(ball);
  return glm::length(offset) <= _coneDistance && IsWithinConeAngle(offset);
}

Vector2 BallLaunchReceiverComponent::GetOffsetFromTarget(Ref<PropComponent> ball) const {
  return Vector2(ball->GetTransform()->GetPosition() - BallTarget->GetPosition());
}

bool BallLaunchReceiverComponent::IsWithinConeAngle(Vector2 offset) const {
  const Vector2 forward(BallTarget->GetRotation() * Vector3(0, 0, 1));
  const float lengths = glm::length(offset) * glm::length(forward);
  // An unturned target has a forward axis without any x or y, so the lengths multiply to 0 and the
  // angle counts as 0, which passes. The clamp keeps rounding from pushing the cosine past 1,
  // where acos gives no number.
  const float angle = lengths < 1e-15f ? 0 : glm::degrees(std::acos(Clamp(glm::dot(offset, forward) / lengths, -1, 1)));
  // The cone angle spans both sides: 90 allows 45 degrees either way.
  return angle <= _coneAngle / 2;
}

/// Takes a ball in between its posts, and celebrates.
class GoalReceiverComponent : public BallLaunchReceiverComponent {
  bool TryLaunchHandover(Shared<BallLaunch> launch) override {
    const Ref<PropComponent> ball = launch->BallProp;
    const Vector3 position = ball->GetTransform()->GetPosition();
    // Coming near is enough to change the parent, before any goal is scored. The parent is
    // compared first, so this happens once and not in each frame.
    if (IsInsideCone(ball) && ball->GetParentSurface() != _goalParent)
      _goalParent->ForceAddChild(ball, position, false);
    if (!_goalCollider->Contains(Vector2(position))) return false;

    ball->GetGravityComponent()->FallToSurfaceFromPoint(true);
    if (_goalCounter) _goalCounter->IncreaseCounter();
    _goalTimelineDirector->PlayFromStart();
    _onScoredEvent.Raise(GetProp());
    return true;
  }

  void OnBallReturned(Ref<PropComponent>) override { _onMissedEvent.Raise(GetProp()); }

  Ref<Collider> _goalCollider;                // where a ball scores
  Ref<PropParent> _goalParent;                // a ball that comes near is drawn with the goal
  Ref<NumericCounterComponent> _goalCounter;  // may be none
  AuthoredEvent<Ref<PropComponent>> _onScoredEvent;
  AuthoredEvent<Ref<PropComponent>> _onMissedEvent;
  Ref<TimelineDirector> _goalTimelineDirector;

  FIELDS(BallLaunchReceiverComponent, _goalCollider, _goalParent, _goalCounter, _onScoredEvent, _onMissedEvent,
         _goalTimelineDirector)
};

/// On a character: the snowballs of others burst on it.
class SnowballReceiverComponent : public BallLaunchReceiverComponent {
  bool CanReceiveBall(Ref<PropComponent> ball, Vector3 launchDirection) override {
    if (ball->GetParentProp() == GetProp() || GetProp()->IsPropInCharacterTrayRecursive()) return false;
    return BallLaunchReceiverComponent::CanReceiveBall(ball, launchDirection);
  }

  bool TryLaunchHandover(Shared<BallLaunch> launch) override {
    const Ref<Collider> snowball = launch->BallLaunchExecutionHandle->GetBallLauncherComponent()->BallCollider;
    const Ref<DestroyerComponent> destroyer = launch->BallProp->GetTag<DestroyerComponent>();
    // Here the ball's collider must cover the target point, the other way round from the goal. A
    // ball without a destroyer is never taken and flies on to its end.
    if (!destroyer || !snowball->Contains(Vector2(BallTarget->GetPosition()))) return false;

    destroyer->Destroy();
    return true;
  }

  FIELDS(BallLaunchReceiverComponent)
};

REGISTER(BallLaunchReceiverComponent)
REGISTER(GoalReceiverComponent)
REGISTER(SnowballReceiverComponent)

}  // namespace Corvane::World
