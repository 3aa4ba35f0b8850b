/*
 * Runs props down a line from _slopeStart to _slopeEnd, and lets objects beside it answer as they
 * pass. A prop that is added or lands gets a record of its speed, sound and way of moving, and
 * Update advances each record every frame until the prop is past the end or leaves the surface.
 * Skis then make their own glide, while other props are set down on the ground. Rolling props turn
 * by the distance moved, and standing objects enter the slope's list at their first change of
 * surface.
 */
#include "game/places/snow-valley/SlopeBehaviourComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/math/Noise.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/CameraPropFollowerComponent.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/landing/Handles.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/rides/Riders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/media/audio/AudioEventData.h"
#include "game/places/snow-valley/SkiComponent.h"

namespace Corvane::World {

Ref<SlopeBehaviourComponent> SlopeBehaviourComponent::Of(Ref<PropParent> surface) {
  return surface ? surface->GetComponent<SlopeBehaviourComponent>() : nullptr;
}

void SlopeBehaviourComponent::OnInit(Shared<SavedProp>) {
  _slopeDirection = Normalized(Vector2(_slopeEnd->GetPosition() - _slopeStart->GetPosition()));
  _perpendicularDirection = {-_slopeDirection.y, _slopeDirection.x};
  _propParent = RequireComponent<PropParent>();

  UntilDespawn(_propParent->OnChildAdded.Add(this, [this](Ref<PropComponent> prop) {
    if (!GetProp()->HasLoadedChildren()) OnChildAdded(prop);  // what is restored never lands
  }));
  UntilDespawn(_propParent->OnChildLanded.Add(this, &SlopeBehaviourComponent::OnChildAdded));
  UntilDespawn(_propParent->OnChildRemoved.Add(this, &SlopeBehaviourComponent::OnChildRemoved));
}

float SlopeBehaviourComponent::GetPerpendicularAngleUp() const {
  const float angle = SignedAngle(Vector2(0, 1), _perpendicularDirection);
  // Both runs of a slope get the same sign. Direction (0.8, -0.6) has the perpendicular (0.6,
  // 0.8), about 37 degrees from up; (-0.8, -0.6) has (0.6, -0.8), about 143, which folds to 37.
  // SkiComponent picks the side by _slopesRight.
  return std::abs(angle) <= 90 ? angle : Sign(angle) * (180 - std::abs(angle));
}

// Coming and going

void SlopeBehaviourComponent::OnChildAdded(Ref<PropComponent> prop) {
  if (!prop->IsMovableByUser() || prop->GetCharacterPropComponent()) return;
  // One prop can come through both events, being added and landing, but must have one record, or
  // it would advance twice a frame.
  if (prop->GetParentSurface() != _propParent || FindState(prop)) return;

  const auto state = MakeShared<PropWithState>();
  state->Prop = prop;
  if (_rollCondition && _rollCondition->CanInvoke(GetProp(), prop)) {
    state->RollComponent = prop->GetTag<SlopeRollComponent>();
    // Nothing can be dropped on it while it rolls; TryRemovePropFromSlope turns the colliders on
    // again.
    state->RollComponent->SetPropParentsEnabled(false);
  } else {
    state->WaveLength = Random::Range(_minMaxWaveLength.x, _minMaxWaveLength.y);
  }
  state->Sound.Start(_loopSfx, prop->GetTransform());
  _propsOnTheSlope.Add(state);

  if (const Ref<SkiComponent> ski = prop->GetTag<SkiComponent>()) ski->OnLandedOnSlope(this);
  if (Passes(_cameraFollowCondition, GetProp(), prop))
    Riders::GetCameraFollower(prop)->SetPropToFollow(prop, _cameraFollowOffset);
}

void SlopeBehaviourComponent::OnChildRemoved(Ref<PropComponent> prop) {
  // Does nothing for a prop that reached the end, whose record Advance has already removed. A ski
  // is told in either case.
  TryRemovePropFromSlope(prop);
  if (const Ref<SkiComponent> ski = prop->GetTag<SkiComponent>()) ski->OnRemovedFromSlope();
}

void SlopeBehaviourComponent::TryRemovePropFromSlope(Ref<PropComponent> prop) {
  const Shared<PropWithState> state = FindState(prop);
  if (!state) return;

  state->Sound.Stop();
  if (state->RollComponent) state->RollComponent->SetPropParentsEnabled(true);
  _propsOnTheSlope.Remove(state);
  Riders::GetCameraFollower(prop)->TryStopFollowingProp(prop);
}

Shared<SlopeBehaviourComponent::PropWithState> SlopeBehaviourComponent::FindState(Ref<PropComponent> prop) const {
  for (Shared<PropWithState> state : _propsOnTheSlope) {
    if (state->Prop == prop) return state;
  }
  return nullptr;
}

void SlopeBehaviourComponent::StopAllSounds() {
  for (Shared<PropWithState> state : _propsOnTheSlope) state->Sound.Stop();
}

// The run

void SlopeBehaviourComponent::Update() {
  if (_propsOnTheSlope.IsEmpty()) return;

  _slopeStartPos = _slopeStart->GetPosition();  // a restored slope doesn't have its place yet when it is initialised
  // Advance may remove the record it is given. Going backwards, that shifts only those already
  // handled, and the loop's own Shared keeps the record alive until Advance returns.
  for (Shared<PropWithState> state : _propsOnTheSlope.Backwards()) Advance(*state);
  GetGameplaySession()->RequestSortingOrderUpdate();
}

void SlopeBehaviourComponent::Advance(PropWithState& state) {
  constexpr float leastPull = 0.1f;  // on a prop that runs across the slope
  const Ref<PropComponent> prop = state.Prop;
  const Vector2 position = prop->GetTransform()->GetPosition();
  // Only the way along the line counts, not the offset to its side: with direction (0.8, -0.6) and
  // the end at (8, -6), a prop at (8.3, -5.6) gives 0 and has arrived.
  if (dot(_slopeDirection, Vector2(_slopeEnd->GetPosition()) - position) <= 0) {
    TryRemovePropFromSlope(prop);
    if (const Ref<SkiComponent> ski = prop->GetTag<SkiComponent>()) return ski->OnReachedSlopeEnd();
    return SetDown(prop, GetGameplaySession()->GetGroundSurface(), Vector3(FindFoot(prop), 0), /*animate=*/true,
                   Mover::Game);
  }

  const Vector2 gradient = GetSlopeGradient(state);
  // Straight down the line the pull is full. At 45 degrees off it, the dot product is about 0.71
  // and the pull 0.1 + 0.9 * 0.71, about 0.74.
  state.Velocity += Clock::GetDeltaTime() * _acceleration * Lerp(leastPull, 1, dot(gradient, _slopeDirection));
  const float step = Clock::GetDeltaTime() * state.Velocity;
  if (state.RollComponent) state.RollComponent->RotateForMove(_slopedToRight ? step : -step);

  const Vector2 next = KeepOnSlope(position + gradient * step);
  prop->GetTransform()->SetPosition({next, 0});
  TriggerStaticObjectsNear(next);
}

Vector2 SlopeBehaviourComponent::GetSlopeGradient(const PropWithState& state) const {
  if (state.RollComponent || state.WaveLength == 0) return _slopeDirection;

  const Vector2 position = state.Prop->GetTransform()->GetPosition();
  // The phase follows the place, not the time, so speed doesn't alter the weave's shape. It is in
  // radians: with a WaveLength of 2, a full weave takes about 12.6 units along the line.
  const float phase = dot(position - _slopeStartPos, _slopeDirection) / state.WaveLength;
  const float amplitude = Lerp(_minMaxAmplitude.x, _minMaxAmplitude.y, GradientNoise(phase * _noisiness));
  return Normalized(_slopeDirection + _perpendicularDirection * (std::cos(phase) * amplitude));
}

Vector2 SlopeBehaviourComponent::KeepOnSlope(Vector2 position) const {
  // Limits only the sideways part, so no progress is lost. From a start at (0, 0) with direction
  // (0.8, -0.6), (4.6, -2.2) lies 1 off the line at (4, -3); a limit of 0.5 makes it (4.3, -2.6).
  const Vector2 onLine = _slopeStartPos + _slopeDirection * dot(position - _slopeStartPos, _slopeDirection);
  return onLine + ClampMagnitude(position - onLine, _maxOffsetFromCenter);
}

void SlopeBehaviourComponent::TriggerStaticObjectsNear(Vector2 position) const {
  for (Ref<SlopeStaticObjectBehavior> object : _staticSlopeObjects.Backwards()) {
    if (!object) continue;
    const Vector2 way = Vector2(object->GetTransform()->GetPosition()) - position;
    // Squares are compared, so a _triggerSqrDistance of 4 reaches 2 units. The event gets the
    // object's own prop, not the one running past.
    if (dot(way, way) < _triggerSqrDistance) object->TriggerPassedBy(object->GetProp());
  }
}

// What rolls

void SlopeRollComponent::RotateForMove(float distance) {
  const float circumference = 2 * Pi * _radius;
  // With a radius of 0.5, a distance of 1.57 is half the circumference and turns it by about 180
  // degrees. Normalizing keeps rounding errors from piling up over many frames.
  const Quaternion turn = AngleAxis(distance / circumference * 360, {0, 0, 1});
  _rollTransform->SetLocalRotation(normalize(_rollTransform->GetLocalRotation() * turn));
}

void SlopeRollComponent::SetPropParentsEnabled(bool isEnabled) {
  for (Ref<RaycastTarget> target : _raycastTargets) target->GetCollider()->SetEnabled(isEnabled);
}

// What stands by

void SlopeStaticObjectBehavior::OnInit(Shared<SavedProp>) {
  _firstParentChanged = GetProp()->OnParentChanged.Add(this, &SlopeStaticObjectBehavior::OnParentChanged);
  SetEnabled(false);
}

void SlopeStaticObjectBehavior::OnParentChanged(Ref<PropParent> surface) {
  // Only the first change counts, so the object is listed no more than once, and not at all if
  // that surface has no slope.
  _firstParentChanged.Disconnect();
  if (const Ref<SlopeBehaviourComponent> slope = SlopeBehaviourComponent::Of(surface))
    slope->AddStaticSlopeObject(this);
}

void SlopeStaticObjectBehavior::TriggerPassedBy(Ref<PropComponent> prop) {
  if (_timer > 0) return;

  // Set before the event, since the slope calls again each frame while a prop is near.
  _timer = _minTriggerPeriod;
  SetEnabled(true);
  _onPassedBy.Raise(prop);
}

void SlopeStaticObjectBehavior::Update() {
  _timer -= Clock::GetDeltaTime();
  if (_timer <= 0) SetEnabled(false);
}

REGISTER(SlopeBehaviourComponent)
REGISTER(SlopeRollComponent, &SlopeRollComponent::ResetRotation)
REGISTER(SlopeStaticObjectBehavior)

}  // namespace Corvane::World
