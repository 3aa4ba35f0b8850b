/*
 * Moves a piece of scenery towards a target point inside its area. Touches only set that point and
 * the state; OnUpdate does the moving. While a finger leads, the piece slows down near the target;
 * after the last finger's end it may drift on, starting from the speed of its last step and fading
 * out.
 */
#include "game/Gameplay/touch/DraggableBackgroundPropComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void DraggableBackgroundPropComponent::HandlePointerDown(Shared<TouchEventData> touch) {
  _fingers.Claim(touch, GetGameplaySession());
}

void DraggableBackgroundPropComponent::HandleBeginDrag(Shared<TouchEventData> touch) {
  // A finger that is held still begins without any drag before it, so the target must be set here
  // too.
  HandleDrag(touch);
  if (_trailParticles) _trailParticles->Play();
  if (_timelineDirector) _timelineDirector->GetPlayer()->PlayFromStart();
  _driftTime = -1;
  _isChasing = true;
}

void DraggableBackgroundPropComponent::HandleDrag(Shared<TouchEventData> touch) {
  _targetPosition = _moveArea->ClosestPoint(touch->GetCurrentWorldPosition());
}

void DraggableBackgroundPropComponent::HandleEndDrag(Shared<TouchEventData>) {
  constexpr float DriftReach = 5;

  // After a mere tap it has no heading, and another finger may still lead it.
  if (IsDragActive() || !std::exchange(_isChasing, false)) return;
  if (_driftTimeAfterDragStop <= 0 || !_moveArea) return ComeToRest();

  _driftTime = _driftTimeAfterDragStop;
  _driftMaxSpeed = _lastSpeed;
  // Drifts along its last heading to a point up to 5 units ahead, pulled back into the area. The
  // old target may be too near to keep it going.
  const Vector2 position = GetTransform()->GetPosition();
  _targetPosition = _moveArea->ClosestPoint(position + Normalized(GetWayToTarget()) * DriftReach);
}

void DraggableBackgroundPropComponent::OnUpdate() {
  if (_isChasing) {
    const Vector2 way = GetWayToTarget();
    // With a squared stopping distance of 4, a target 1 unit away gives 1 / 4 = 0.25, and one 2 or
    // more units away gives 1.
    Move(_stoppingSquareDistance > 0 ? Clamp01(glm::dot(way, way) / _stoppingSquareDistance) : 1, _maxSpeed);
  } else if (_driftTime > 0) {
    _driftTime -= Clock::GetDeltaTime();
    _driftTime > 0 ? Move(_driftTime / _driftTimeAfterDragStop, _driftMaxSpeed) : ComeToRest();
  }
}

void DraggableBackgroundPropComponent::Disabled() {
  Base::Disabled();
  // Must follow the base call: that ends the gestures, which may start a drift, and this cancels
  // it.
  ComeToRest();
}

void DraggableBackgroundPropComponent::Move(float eagerness, float maxSpeed) {
  constexpr float SlowestSpeed = 0.1f, NearestSquareDistance = 0.05f;

  // The curve runs the other way from eagerness: an eagerness of 1 reads it at 0, where the
  // default is at its fastest.
  _lastSpeed = _speedCurveAfterStoppingDistance.Evaluate(1 - eagerness) * maxSpeed;
  const Vector2 way = GetWayToTarget();
  if (_lastSpeed <= SlowestSpeed || glm::dot(way, way) < NearestSquareDistance) return;

  const Ref<Transform> transform = GetTransform();
  if (_rotationSpeed != 0) {
    const float angle = transform->GetEulerAngles().z, mostTurn = _rotationSpeed * Clock::GetDeltaTime();
    // Turns the shorter way round, from 350 to 10 degrees by 20, and by no more than this frame's
    // share.
    transform->SetEulerAngles({0, 0, angle + Clamp(DeltaAngle(angle, SignedAngle({1, 0}, way)), -mostTurn, mostTurn)});
  }
  transform->SetPosition(transform->GetPosition() +
                         Vector3(ClampMagnitude(way, _lastSpeed * Clock::GetDeltaTime()), 0));
}

void DraggableBackgroundPropComponent::ComeToRest() {
  _driftTime = 0;
  if (_trailParticles) _trailParticles->StopEmitting();
  if (_timelineDirector && _timelineDirector->IsPlayerValid()) _timelineDirector->GetPlayer()->Stop();
}

REGISTER(DraggableBackgroundPropComponent)

}  // namespace Corvane::World
