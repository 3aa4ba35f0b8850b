/*
 * Carries a prop while a finger drags it. Each Update works out the wanted place from the finger's
 * position on the screen, moves the prop there wholly or in part, and then applies the limits of
 * the map and the builder's panel. Update also times a motionless hold, which can begin a drag by
 * itself. In builder mode, FixedUpdate looks for the landing place of what the user can't move in
 * play, colours its outline and requests a new sorting order when that place has changed enough.
 */
#include "game/Gameplay/touch/MovableComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/CanBeHadAgain.h"
#include "game/Gameplay/rendering/PropOutlineMaterialSetter.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"

namespace Corvane::World {

void MovableComponent::Update() {
  if (_isDragActive && !GetProp()->IsDespawning()) FollowFinger();
  const float delay = GameplaySettings::Current.MovableSettings.StartDragFromTouchDelay;
  // A count beyond the delay also marks that the hold has had its try, so one that was refused
  // because the tray scrolled isn't repeated in each later frame.
  if (!_grip || _secondsHeld > delay) return;

  _secondsHeld += Clock::GetDeltaTime();
  if (_secondsHeld > delay && !IsTrayBeingScrolled()) TryBeginDrag(GetGripOnScreen(), true);
}

// People, and what is the only one, can't be put away into the builder's panel.
float MovableComponent::KeepBesidePanel(float x) const {
  const Shared<GameplaySession> session = GetGameplaySession();
  const Ref<CameraDragComponent> camera = session->GetMap()->GetCameraDragComponent();
  const bool isPanelShown = session->IsBuilderModeActive() && !camera->ScrollIfPointerIsOffscreen;
  if (!isPanelShown || _isLetOntoPanel || CanBeHadAgain(GetProp())) return x;

  constexpr float aside = 1.7f;  // of the panel's edge, and of the button there
  const Vector2 edge(camera->BuilderPanelLeftEdgeInScreenSpace, 0);
  // The edge is converted in each call, as the camera may have moved. With the edge at x 10 in the
  // world, the prop stays at 8.3 or less.
  return std::min(x, session->GetWorldCamera()->ScreenToWorldPoint(edge).x - aside);
}

void MovableComponent::FollowFinger() {
  const Vector3 target = GetTargetPosition();
  const float share = GameplaySettings::Current.MovableSettings.DragFollowSpeed;
  // A position constraint wins over an axis constraint, and jumps to the clamped place without
  // easing. An axis constraint alone keeps the coordinate. Otherwise a share of the remaining way
  // is covered in each frame: with 0.25, from 0 towards 10, that is 2.5 and then 4.375.
  const auto follow = [&](MovableAxisConstraint axis, float now, float wanted, Vector2 range) {
    if (HasFlag(_positionConstraints, axis)) return Clamp(wanted, range.x, range.y);
    return HasFlag(_axisConstraints, axis) ? now : Lerp(now, wanted, share);
  };

  Vector3 position = GetTransform()->GetPosition();
  position.x = follow(MovableAxisConstraint::X, position.x, target.x, _minMaxPositionX);
  position.y = follow(MovableAxisConstraint::Y, position.y, target.y, _minMaxPositionY);
  // Applied after easing and ranges, so that neither can carry the prop past these limits. The
  // panel has the last word.
  position.x = KeepBesidePanel(GetGameplaySession()->GetMap()->KeepOutOfLockedPart(position.x));
  GetTransform()->SetPosition(position);
  if (_useOffsetLerp) _interpolatedDragOffset.x = Lerp(_interpolatedDragOffset.x, 0, _customOffsetLerp);
}

Vector3 MovableComponent::GetTargetPosition() {
  if (!_activeDragScreenPosition) throw ArgumentError("ActiveDragScreenPosition is null while dragging");

  const Shared<GameplaySession> session = GetGameplaySession();
  Vector2 target = session->GetWorldCamera()->ScreenToWorldPoint(*_activeDragScreenPosition) + _dragOffset +
                   Vector2(_interpolatedDragOffset);
  // Shifts the origin so that the attach point, rather than the origin, follows the finger.
  if (_dragFromAttachPoint) target -= Vector2(GetProp()->GetAttachPoint()->GetAttachPivotLocalPosition());
  // When time stands still the last velocity is kept, as there is nothing to divide by. It is
  // measured to the target before the camera's bounds clamp that.
  if (Clock::GetDeltaTime() > 0) {
    _lastVelocity = Vector3(target - Vector2(GetTransform()->GetPosition()), 0) / Clock::GetDeltaTime();
  }

  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  return session->GetMap()->GetCameraDragComponent()->ClampToCameraFrustumWithOffset(
      Vector3(target, 0), _useCameraDragXOffset ? _cameraDragXOffset : settings.DropOffsetFromScreenEdgeX,
      settings.DropOffsetFromScreenEdgeYTop, settings.DropOffsetFromScreenEdgeYBottom);
}

void MovableComponent::FixedUpdate() {
  if (_isDragActive && !IsMovableByUser() && GetGameplaySession()->IsBuilderModeActive()) PreviewLanding();
}

// Furniture is drawn as if it stood where it would land, and its outline tells whether it would stay put.
void MovableComponent::PreviewLanding() {
  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  const std::optional<PotentialLanding> landing = GetProp()->GetGravityComponent()->GetPotentialPropParentAndPosition(
      std::bind_front(&MovableComponent::CanAttachToProp, this));

  if (const Ref<PropOutlineMaterialSetter> outline = GetProp()->GetOutlineMaterialSetter()) {
    const Vector2 position = GetTransform()->GetPosition();
    // Valid while the resting point is near enough to the landing: with a threshold of 0.5, a gap
    // of 0.3 passes and one of 0.8 doesn't.
    const bool isValid = landing && distance(position + Vector2(landing->Offset), Vector2(landing->WorldPosition)) <=
                                        settings.InvalidSurfaceDistanceThreshold + RoundingOfPositions;
    outline->SetOutlineColor(isValid ? MovableSettings::ValidSurfaceColor : MovableSettings::InvalidSurfaceColor);
  }
  if (!landing) return;

  // The surface is noted even when the method returns below, so one change of surface counts once.
  const bool isNewSurface = std::exchange(_potentialPropParent, landing->Surface) != landing->Surface;
  const float change = std::abs(_potentialFallPosition.y - landing->WorldPosition.y);
  const double now = Clock::GetTimeSinceLevelLoad();
  // A small change in height waits for the time interval, a large one doesn't. With intervals of
  // 0.2 seconds and 0.5 units, a change of 0.1 waits until 0.2 seconds have passed since the last
  // update, and one of 0.6 goes through at once. Small steps add up, as the height is compared
  // with the one last stored.
  const bool isDue = change > 0 && now - _lastDragPositionYUpdateTime > settings.OrderingCheckTimeInterval;
  if (!isNewSurface && !isDue && change <= settings.OrderingCheckPositionInterval) return;

  _potentialFallPosition = landing->WorldPosition;
  _lastDragPositionYUpdateTime = now;
  UpdateLastPositionChangeTime();
  GetGameplaySession()->RequestSortingOrderUpdate();
}

}  // namespace Corvane::World
