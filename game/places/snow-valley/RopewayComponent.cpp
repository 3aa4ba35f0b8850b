/*
 * Carries carts along a chain of nodes, and lets each cart swing and drop its riders. A cart's
 * place is a segment and a distance on it; Update shifts the places, and PlaceCarts turns them
 * into positions and applies the limits, which count from the start of the path. _childPositions
 * matches _children by index, so the two have to be rebuilt together. The path must be measured
 * before a place is computed. When a cart crosses a drop-off limit, its own component is told and
 * lets the riders fall.
 */
#include "game/places/snow-valley/RopewayComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/CameraPropFollowerComponent.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/rides/Riders.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceDisablerComponent.h"
#include "game/data/saved/SavedProp.h"
#include "game/util/VectorExtensions.h"

namespace Corvane::World {

void RopewayComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  MeasurePath();
  // _children is still empty here, so this restores the direction and speed without a swing or a
  // move of the camera.
  if (savedProp && savedProp->FacingDirection) SetMovementDirection(savedProp->FacingDirection->CurrentDirection);
  UntilDespawn(_cartsParent->OnChildLanded.Add(this, [this](Ref<PropComponent>) { SpreadCarts(); }));
  UntilDespawn(_cartsParent->OnChildRemoved.Add(this, [this](Ref<PropComponent>) { SpreadCarts(); }));
}

void RopewayComponent::OnPropLoaded() {
  _children = _cartsParent->GetChildren();
  if (_totalPathLength <= 0) return;

  for (Ref<PropComponent> cart : _children) {
    _childPositions.Add(FindNearestPlace(cart->GetTransform()->GetPosition()));
    cart->GetTransform()->SetPosition(GetWorldPosition(_childPositions.Last()));
  }
}

void RopewayComponent::OnSave(Shared<SavedProp> savedProp) {
  // Places on the path are not written here; OnPropLoaded finds them again from where the carts
  // stand.
  savedProp->FacingDirection = MakeShared<SavedFacingDirectionTag>();
  savedProp->FacingDirection->CurrentDirection = _movementDirection;
}

// The path. One without a length gives no cart a place, so nothing moves on it.

void RopewayComponent::MeasurePath() {
  for (int i = 0; i + 1 < _pathNodes.Count(); ++i) {
    _pathSegments.Add(distance(_pathNodes[i]->GetPosition(), _pathNodes[i + 1]->GetPosition()));
    _totalPathLength += _pathSegments.Last();
  }
}

RopewayComponent::PropPositionOnPath RopewayComponent::FindNearestPlace(Vector2 position) const {
  PropPositionOnPath nearest;
  float leastGap = Infinity;
  for (int i = 0; i < _pathSegments.Count(); ++i) {
    const Vector2 start = _pathNodes[i]->GetPosition();
    const Vector2 end = _pathNodes[i + 1]->GetPosition();
    const float gap = distance(position, VectorExtensions::GetClosestPointOnLine(position, start, end));
    // On a tie the earlier segment stays: a cart exactly on the node between segments 0 and 1 is
    // put at the end of segment 0.
    if (gap >= leastGap) continue;

    leastGap = gap;
    nearest = {i, distance(start, position)};
  }
  return nearest;
}

// With segments of 3 and 5, a distance of 4 gives 1 on segment 1, while 3 is still the end of
// segment 0.
RopewayComponent::PropPositionOnPath RopewayComponent::GetPlaceAt(float distance) const {
  for (int i = 0; i < _pathSegments.Count(); ++i) {
    if (distance <= _pathSegments[i]) return {i, distance};
    distance -= _pathSegments[i];
  }
  return {};
}

// Treats the path as a ring. With segments of 3 and 5, a place at 4 on segment 1 moved by 2
// becomes 1 on segment 0, and moving it back by 2 undoes that. The remainder takes away whole laps
// only, which keeps the loops short. The total length must be above zero.
RopewayComponent::PropPositionOnPath RopewayComponent::Moved(PropPositionOnPath place, float distance) const {
  const int count = _pathSegments.Count();
  place.Position = std::fmod(place.Position + distance, 2 * _totalPathLength);  // a saved place may be far off
  while (place.Position < 0) {
    place.SegmentIndex = (place.SegmentIndex + count - 1) % count;
    place.Position += _pathSegments[place.SegmentIndex];
  }
  while (place.Position > _pathSegments[place.SegmentIndex]) {
    place.Position -= _pathSegments[place.SegmentIndex];
    place.SegmentIndex = (place.SegmentIndex + 1) % count;
  }
  return place;
}

Vector3 RopewayComponent::GetWorldPosition(PropPositionOnPath place) const {
  const int i = place.SegmentIndex;
  return Lerp(_pathNodes[i]->GetPosition(), _pathNodes[i + 1]->GetPosition(),
              InverseLerp(0, _pathSegments[i], place.Position));
}

float RopewayComponent::GetPositionOnPath(int cartIndex) const {
  const PropPositionOnPath place = _childPositions[cartIndex];
  float distance = place.Position;
  for (int i = 0; i < place.SegmentIndex; ++i) distance += _pathSegments[i];
  return distance;
}

bool RopewayComponent::IsChildBeforeDropOffLimit(float distance) const {
  // At rest there is no limit ahead, so carts hold their riders anywhere. With points 2 and 10, a
  // cart at 10 is past the limit going forwards; going backwards, it is past it from 2 down.
  if (_movementDirection == 0) return true;
  return _movementDirection < 0 ? distance > _dropOffPoints.x : distance < _dropOffPoints.y;
}

bool RopewayComponent::IsChildBetweenDropOffLimits(float distance) const {
  return _dropOffPoints.x <= distance && distance < _dropOffPoints.y;
}

bool RopewayComponent::IsChildWithinVisibilityRange(float distance) const {
  return _visibilityRange.x < distance && distance < _visibilityRange.y;
}

// The carts

void RopewayComponent::SetMovementDirection(int direction) {
  if (direction == 0) {
    // The carts swing against the direction they had, so this has to come before
    // _movementDirection is overwritten.
    SwingCarts(-_movementDirection);
    PlaceCarts();
  }
  _movementDirection = std::clamp(direction, -1, 1);
  _movementSpeed = std::abs(_absoluteMovementSpeed) * _movementDirection;
  if (direction == 0) return;

  SwingCarts(_movementDirection);
  FollowFirstRider();
}

void RopewayComponent::SwingCarts(int direction) const {
  for (Ref<PropComponent> cart : _children) {
    if (const Ref<RopewayCartComponent> tag = cart->GetTag<RopewayCartComponent>()) tag->SwingCart(direction);
  }
}

void RopewayComponent::FollowFirstRider() const {
  // Without a condition the view follows nobody.
  if (!_cameraFollowCondition) return;
  for (Ref<PropComponent> cart : _children) {
    for (Ref<PropComponent> rider : cart->GetChildren()) {
      if (_cameraFollowCondition->CanInvoke(GetProp(), rider))
        return Riders::GetCameraFollower(rider)->SetPropToFollow(rider, _cameraFollowOffset);
    }
  }
}

void RopewayComponent::SpreadCarts() {
  _children = _cartsParent->GetChildren();
  _childPositions.Clear();
  if (_totalPathLength <= 0) return;

  // Three carts on a path of 12 get 4, 8 and 12, wherever they were before.
  for (int i = 0; i < _children.Count(); ++i)
    _childPositions.Add(GetPlaceAt((i + 1) * _totalPathLength / _children.Count()));
  PlaceCarts();
}

void RopewayComponent::Update() {
  const float distance = _movementSpeed * Clock::GetDeltaTime();
  for (int i = 0; i < _childPositions.Count(); ++i) _childPositions.Set(i, Moved(_childPositions[i], distance));
  PlaceCarts();
  TurnWheels(distance);
  Riders::Sort(GetProp());
}

void RopewayComponent::TurnWheels(float distance) const {
  // Distance over radius is an angle in radians: 1 unit on a radius of 0.5 turns a wheel by 2,
  // about 115 degrees. Normalizing stops the rounding of each frame's product from adding up.
  const Quaternion turn = AngleAxis(-distance / _wheelRadius * RadiansToDegrees, {0, 0, 1});
  for (Ref<Transform> wheel : _wheels) wheel->SetLocalRotation(normalize(wheel->GetLocalRotation() * turn));
}

void RopewayComponent::PlaceCarts() {
  // On a path without length _childPositions is empty, and the lower count then leaves the carts
  // where they are.
  for (int i = 0; i < std::min(_children.Count(), _childPositions.Count()); ++i) {
    _children[i]->GetTransform()->SetPosition(VectorExtensions::WithZ(GetWorldPosition(_childPositions[i]), 0));
    ApplyLimits(_children[i], GetPositionOnPath(i));
  }
}

void RopewayComponent::ApplyLimits(Ref<PropComponent> cart, float distance) const {
  const Ref<SurfaceDisablerComponent> surfaces = cart->GetTag<SurfaceDisablerComponent>();
  if (!surfaces) return;

  const Ref<RopewayCartComponent> tag = cart->GetTag<RopewayCartComponent>();
  // Acts only when the answer differs from the present state, so the riders are dropped once at
  // the crossing and not again in each frame.
  if (const bool holdsRiders = IsChildBeforeDropOffLimit(distance);
      holdsRiders != surfaces->AreSurfaceCollidersEnabled()) {
    surfaces->SetSurfaceCollidersEnabled(holdsRiders);
    if (tag) tag->OnWithinLimitsStateChanged(holdsRiders);
  }
  if (tag) tag->TrySetInteractionCollidersEnabled(IsChildBetweenDropOffLimits(distance));
  if (const bool isVisible = IsChildWithinVisibilityRange(distance); isVisible != surfaces->ArePropParentsEnabled())
    surfaces->SetPropParentsEnabled(isVisible);
}

// One cart

void RopewayCartComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  // With saved data, listening waits for OnPropLoaded; without it, there are no earlier riders to
  // wait for.
  if (!savedProp) OnPropLoaded();
}

/// The view follows nobody who has sat there since an earlier visit.
void RopewayCartComponent::OnPropLoaded() {
  UntilDespawn(_parentSurface->OnChildAdded.Add(this, &RopewayCartComponent::OnRiderAdded));
}

void RopewayCartComponent::OnRiderAdded(Ref<PropComponent> rider) {
  ResetLocalRotation(rider);
  if (_cameraFollowCondition && _cameraFollowCondition->CanInvoke(GetProp(), rider))
    Riders::GetCameraFollower(rider)->SetPropToFollow(rider, _cameraFollowOffset);
}

void RopewayCartComponent::ResetLocalRotation(Ref<PropComponent> prop) { Riders::Straighten(prop); }

void RopewayCartComponent::UnstackChildren() {
  const Ref<Collider> seats = _parentSurface->RequireComponent<Collider>();
  const bool tookDrops = seats->IsEnabled();
  // Off during the fall, so that riders do not land on the seats they are leaving. Its former
  // state is put back afterwards, because ApplyLimits may have turned the surface off just before.
  seats->SetEnabled(false);
  // Cloned, because a rider that falls can leave the list while the loop walks it.
  for (Ref<PropComponent> rider : GetProp()->GetChildren().Clone()) {
    FallStraightDown(rider, nullptr, Mover::Game);
    ResetLocalRotation(rider);
  }
  seats->SetEnabled(tookDrops);
}

void RopewayCartComponent::TrySetInteractionCollidersEnabled(bool isEnabled) {
  if (_tapCollider) _tapCollider->SetEnabled(isEnabled);
}

void RopewayCartComponent::OnWithinLimitsStateChanged(bool isWithinLimits) {
  if (!isWithinLimits) UnstackChildren();
}

void RopewayCartComponent::SwingCart(int direction) {
  // The component is enabled while a swing runs. With a duration of 2 and a phase of 0.5, a new
  // swing is ignored for the first second and starts over after that.
  if (IsEnabled() && Clock::GetTime() - _swingStartTime < _swingDuration * _allowSwingAfterPhase) return;

  SetEnabled(true);
  _swingSign = -direction;
  _swingStartTime = Clock::GetTime();
}

void RopewayCartComponent::Update() {
  const auto elapsed = static_cast<float>(Clock::GetTime() - _swingStartTime);
  if (elapsed >= _swingDuration) {
    SetEnabled(false);
    return SetAngle(0);
  }

  // Falls from 1 to 0 and fades the swing out, while the frequency goes from x to y: with 2 and 6,
  // it is 3 after a quarter of the time. The sine begins at 0, so a cart at rest sets off without
  // a jump.
  const float remaining = (_swingDuration - elapsed) / _swingDuration;
  const float frequency = Lerp(_swingFrequencyRange.y, _swingFrequencyRange.x, remaining);
  SetAngle(remaining * _swingMaxAngle * _swingSign * std::sin(elapsed * frequency));
}

void RopewayCartComponent::SetAngle(float degrees) { GetProp()->GetTransform()->SetLocalEulerAngles({0, 0, degrees}); }

REGISTER(RopewayComponent, &RopewayComponent::SetMovementDirection)
REGISTER(RopewayCartComponent, &RopewayCartComponent::SwingCart, &RopewayCartComponent::UnstackChildren,
         &RopewayCartComponent::OnWithinLimitsStateChanged)

}  // namespace Corvane::World
