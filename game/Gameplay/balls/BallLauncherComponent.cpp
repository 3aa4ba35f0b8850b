/*
 * Flies a ball from a hand to a target, frame by frame, and settles what becomes of it. Launch
 * builds the path and creates the flight; LateUpdate then moves it and offers the ball to the
 * receiver. A hand-over ends the flight at once, while a miss tells the thrower and may start the
 * way home, for which _activeLaunch stays set. A fall may come before the launch, and the two
 * never run together: Launch ends the fall, and Fall is ignored during a flight.
 */
#include "game/Gameplay/balls/BallLauncherComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/balls/BallLaunchReceiverComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/actions/BallLaunchExecutionHandle.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void BallLauncherComponent::OnPropInitialized(Shared<SavedProp>) {
  // A ball that is picked up stays where it is, as the drag now moves it. Leaving the game puts it
  // back in the hand or lets it fall.
  UntilDespawn(GetProp()->GetMovableComponent()->OnDragBegan.Add(this, [this] { RemoveLaunch(false); }));
  UntilDespawn(GetGameEventBus()->OnBeforeGamePlayStateExitSave.Add(this, [this] { RemoveLaunch(true); }));
}

// A pause saves without ending the flight, and the game may never wake from it: the ball must not be found in the air.
void BallLauncherComponent::OnSave(Shared<SavedProp> savedProp) {
  if (_falling) savedProp->LocalPosition = _localPositionBeforeFall;
  if (!_activeLaunch) return;
  const Ref<Collider> ground = GetGameplaySession()->GetGroundSurface()->RequireComponent<Collider>();
  const Vector2 below = ground->ClosestPoint(GetProp()->GetTransform()->GetPosition());
  // The saved position is relative to the parent, which need not be the ground: a goal may have
  // taken the ball as its child in mid-flight.
  savedProp->LocalPosition = GetProp()->GetParentSurface()->GetTransform()->InverseTransformPoint(Vector3(below, 0));
}

// Who threw it would otherwise wait for the outcome for ever.
void BallLauncherComponent::Destroyed() {
  if (_activeLaunch) _activeLaunch->BallLaunchExecutionHandle->Abort();
}

// The path

void BallLauncherComponent::Launch(Shared<BallLaunchExecutionHandle> launchExecutionHandle) {
  if (_activeLaunch) return;
  // Unlike EndFall this does not put the ball back, so the path begins where the fall has brought
  // it.
  _falling = false;

  const Ref<BallLaunchCharacterAction> action = launchExecutionHandle->GetBallLaunchCharacterAction();
  _activeLaunch = MakeShared<BallLaunch>(launchExecutionHandle, GetProp(), BuildPath(*launchExecutionHandle),
                                         action->GetMaxLaunchLife(), action->ShouldReturn());
  _mapBounds = GetGameplaySession()->GetMap()->GetCameraDragComponent()->GetBounds();

  constexpr float beforeEverything = -100;
  // Leaving the hand keeps its movements from carrying the ball along. It also empties the hand,
  // without which FindFreeOrigin would not count it as free for the return.
  GetGameplaySession()->GetGroundSurface()->ForceAddChild(GetProp(), GetProp()->GetTransform()->GetPosition(), false);
  SetSortingOffset(beforeEverything);
}

// Builds the knots in world space. Without a receiver the target lies MinBounceDistance along the
// launch direction, so the path begins with a single arc to there.
BallLaunch::Spline BallLauncherComponent::BuildPath(const BallLaunchExecutionHandle& handle) const {
  const Ref<BallLaunchCharacterAction> action = handle.GetBallLaunchCharacterAction();
  const Vector3 ball = GetProp()->GetTransform()->GetPosition(), up(0, 1, 0);

  Vector3 direction = handle.GetLaunchDirection();
  Vector3 target = ball + direction * action->GetMinBounceDistance();
  float distance = action->GetMinBounceDistance();
  if (const Ref<BallLaunchReceiverComponent> receiver = handle.GetBallLaunchReceiverComponent()) {
    // The direction comes from BallTarget even when the throw is meant to miss; only the end point
    // and the distance follow MissTarget.
    direction = Normalized(receiver->BallTarget->GetPosition() - ball);
    target =
        (action->GetMissTarget() && receiver->MissTarget ? receiver->MissTarget : receiver->BallTarget)->GetPosition();
    distance = glm::distance(ball, target);
  }

  // Each arc comes down as it went up.
  BallLaunch::Spline path;
  const auto addKnot = [&](Vector3 position, Vector3 tangentOut) {
    BezierKnot knot;
    knot.Position = position;
    // Turning x around makes the arc symmetrical: a ball that leaves with (2, 2, 0) comes in with
    // (-2, 2, 0). The first knot has no arc before it.
    knot.TangentIn = path.empty() ? Vector3(0) : path.back().TangentOut * Vector3(-1, 1, 1);
    knot.TangentOut = tangentOut;
    path.push_back(knot);
  };

  const float ratio = action->GetArcDistanceRatio();
  Vector3 bounceStart = ball;
  float bounceLength = action->GetMinBounceDistance();
  // A bouncing throw at something farther off than MinBounceDistance skips this arc and bounces
  // from the ball's own place, beginning with that length.
  if (!action->ShouldBounce() || distance <= action->GetMinBounceDistance()) {
    const Vector3 tangent = distance * ratio * (direction + up);
    addKnot(ball, tangent);
    // The path moves the transform, not the middle of the collider. If the middle is 0.5 above the
    // transform, a target at height 2 puts the last knot at 1.5.
    addKnot(target + ball - BallCollider->GetBounds().Center, ratio * tangent);
    const float drag = action->GetDrag();
    if (!action->ShouldBounce() || drag <= 0) return path;  // without drag the bounces would have no end
    // With a distance of 4 and a drag of 2, the first bounce is 2 units long and the next one 1.
    // From there the loop halves: 0.5, 0.25, and so on.
    bounceStart = path.back().Position + direction * (distance / drag);
    bounceLength = distance / (drag * drag);
  }

  constexpr float shortestBounce = 0.1f;
  // Flattened, the bounces stay at the height of their first knot; otherwise they go on along the
  // slope of the throw.
  const Vector3 onwards = action->GetMaintainBounceY() ? Normalized(Vector3(direction.x, 0, direction.z)) : direction;
  for (; bounceLength > shortestBounce; bounceLength /= 2) {
    addKnot(bounceStart, ratio * bounceLength * (onwards + up));
    bounceStart += onwards * bounceLength;
  }
  return path;
}

// The flight

void BallLauncherComponent::LateUpdate() {
  if (_activeLaunch && !GetProp()->IsDespawning()) UpdateFlight();
  if (_falling) UpdateFall();
}

void BallLauncherComponent::UpdateFlight() {
  // The copy keeps the flight alive to the end of this method, even if a callback clears
  // _activeLaunch.
  const Shared<BallLaunch> launch = _activeLaunch;
  const Ref<Transform> ball = GetProp()->GetTransform();
  ball->SetLocalScale(Vector3(1));

  // Read before the update, so that Miss runs only in the frame in which the flight ends. In later
  // frames UpdateTime does nothing, and Return has the ball to itself.
  const bool wasAlive = launch->IsAlive();
  launch->UpdateTime(Clock::GetDeltaTime());
  if (std::abs(ball->GetPosition().x - _mapBounds.Center.x) > _mapBounds.Extents.x) launch->Terminate();
  if (launch->BounceDetected && _bounceAudioEventData) AudioManager::PlayOneShot(_bounceAudioEventData, ball);

  if (launch->IsAlive()) return OfferToReceiver(launch);
  if (wasAlive) Miss(launch);
  // The receiver, the thrower and the event were all called in Miss, and any of them may have
  // ended the launch.
  if (!_activeLaunch) return;

  if (launch->ShouldReturn && !GetProp()->IsDespawning()) {
    Return();
  } else {
    EndLaunch();
  }
}

void BallLauncherComponent::OfferToReceiver(Shared<BallLaunch> launch) {
  const Shared<BallLaunchExecutionHandle> handle = launch->BallLaunchExecutionHandle;
  const Ref<BallLaunchReceiverComponent> receiver = handle->GetBallLaunchReceiverComponent();
  // A throw that is meant to miss is never offered, even if it crosses the receiver.
  if (handle->GetBallLaunchCharacterAction()->GetMissTarget() || !receiver) return;
  if (!receiver->TryLaunchHandover(launch)) return;

  if (_resetSortingOnLaunchComplete) SetSortingOffset(0);
  handle->NotifyCompleted();
  // Cleared only after the notice, so IsLaunched is still true for whoever hears of the
  // completion.
  _activeLaunch = nullptr;
}

void BallLauncherComponent::Miss(Shared<BallLaunch> launch) {
  const Shared<BallLaunchExecutionHandle> handle = launch->BallLaunchExecutionHandle;
  if (const auto receiver = handle->GetBallLaunchReceiverComponent()) receiver->OnBallReturned(GetProp());
  handle->Abort();
  _onTargetReached.Raise();
}

void BallLauncherComponent::Return() {
  constexpr float slowest = 0.1f, nearEnough = 0.1f;
  const Ref<Transform> ball = GetProp()->GetTransform();
  const Ref<PropParent> origin = FindFreeOrigin();
  // Found anew in each frame: the ball follows a hand that moves, and turns to its starting point
  // if the hand is filled or goes away.
  const Vector3 home = origin ? origin->GetTransform()->GetPosition() : _activeLaunch->BeginPosition;

  // The ball slows down as it nears home: at the default of 10, 5 units left give 50 units a
  // second, 1 unit gives 10. The lower limit keeps a small _returnSpeed from stretching out the
  // end.
  const float speed = std::max(glm::distance(ball->GetPosition(), home) * _returnSpeed, slowest);
  ball->SetPosition(MoveTowards(ball->GetPosition(), home, speed * Clock::GetDeltaTime()));
  if (glm::distance(ball->GetPosition(), home) >= nearEnough) return;

  EndLaunch();
  if (origin) {
    origin->ForceAddChild(GetProp(), home, false);
  } else {
    GetProp()->GetGravityComponent()->FallToSurfaceFromPoint(true);
  }
}

Ref<PropParent> BallLauncherComponent::FindFreeOrigin() const {
  const Ref<PropParent> origin = _activeLaunch->BallLaunchExecutionHandle->GetOriginalParent();
  const bool isThere = origin && origin->IsActiveAndEnabled() && !origin->GetProp()->IsDespawning();
  return isThere && origin->GetChildren().IsEmpty() ? origin : nullptr;
}

void BallLauncherComponent::RemoveLaunch(bool resetPosition) {
  if (!_activeLaunch) return;

  // Must come before EndLaunch, as the search reads the handle of the active launch.
  const Ref<PropParent> origin = FindFreeOrigin();
  _activeLaunch->BallLaunchExecutionHandle->Abort();
  EndLaunch();
  if (!resetPosition) return;

  if (origin) {
    origin->ForceAddChild(GetProp(), origin->GetTransform()->GetPosition(), false);
  } else {
    GetProp()->GetGravityComponent()->FallToSurfaceFromPoint(false);
  }
}

void BallLauncherComponent::EndLaunch() {
  SetSortingOffset(0);
  _activeLaunch = nullptr;
}

void BallLauncherComponent::SetSortingOffset(float offset) const {
  GetProp()->GetOrderableComponent()->SetPositionYOffset(offset);
  GetGameplaySession()->RequestSortingOrderUpdate();
}

// From the hand to the foot

void BallLauncherComponent::Fall(float fallDistance) {
  if (_activeLaunch || _falling) return;

  _falling = true;
  _fallSpeed = _fallen = 0;
  _fallDistance = fallDistance;
  _fallBeginPosition = GetProp()->GetTransform()->GetPosition();
  _localPositionBeforeFall = GetProp()->GetTransform()->GetLocalPosition();
}

void BallLauncherComponent::UpdateFall() {
  _fallSpeed += Clock::GetDeltaTime() * 9.81f;
  // Once at the full distance, the fall still runs and sets the same place in each frame, which
  // holds the ball there while the hand moves on.
  _fallen = std::min(_fallen + _fallSpeed, _fallDistance);
  GetProp()->GetTransform()->SetLocalScale(Vector3(1));
  GetProp()->GetTransform()->SetPosition(_fallBeginPosition - Vector3(0, _fallen, 0));
}

void BallLauncherComponent::EndFall() {
  // Does nothing once a launch has taken over, so a late call cannot pull a flying ball back to
  // the hand.
  if (std::exchange(_falling, false)) GetProp()->GetTransform()->SetLocalPosition(_localPositionBeforeFall);
}

REGISTER(BallLauncherComponent)

}  // namespace Corvane::World
