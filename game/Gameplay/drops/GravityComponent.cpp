#include "game/Gameplay/drops/GravityComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/destroyers/TrashcanComponent.h"
#include "game/Gameplay/drops/PotentialDropActivator.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/tweens/TransformTweenerComponent.h"
#include "game/data/config/GameplayConfig.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/util/SceneObjectExtensions.h"

namespace Corvane::World {

void GravityComponent::OnInit(Shared<SavedProp>) {
  if (_attachPointsToSources.IsEmpty()) PairAttachPointsWithSources();
  RefillRaycastSources();
  _tweener = ComponentExtensions::GetOrAddComponent<TransformTweenerComponent>(GetProp());
}

void GravityComponent::OnPropInitialized(Shared<SavedProp>) {
  if (!GetProp()->IsMovableByUser()) return;
  _potentialDropActivator = MakeShared<PotentialDropActivator>(_gravityRaycastSources, GetOwner(), GetProp());
}

// What it hovered over would otherwise wait for it for ever.
void GravityComponent::OnDespawn() {
  if (_potentialDropActivator) _potentialDropActivator->EndPotentialDrop();
}

void GravityComponent::PairAttachPointsWithSources() {
  const PropTags& tags = GetProp()->GetTags();
  for (Ref<SurfaceAttachPointComponent> point : tags.GetTagsByInterface<SurfaceAttachPointComponent>()) {
    AttachPointToSources entry;
    entry.SurfaceAttachPoint = point;
    entry.RaycastSources = point->GetComponents<RaycastSource>();
    _attachPointsToSources.Add(entry);
  }
}

void GravityComponent::RefillRaycastSources() {
  _gravityRaycastSources.Clear();
  for (const AttachPointToSources& entry : _attachPointsToSources)
    _gravityRaycastSources.AddRange(entry.RaycastSources);
}

Ref<SurfaceAttachPointComponent> GravityComponent::GetAttachPointForRaycastSource(
    Ref<RaycastSource> raycastSource) const {
  for (const AttachPointToSources& entry : _attachPointsToSources) {
    if (entry.RaycastSources.Contains(raycastSource)) return entry.SurfaceAttachPoint;
  }
  throw ArgumentError("Raycast source '" + raycastSource->GetName() + "' on prop '" + GetProp()->GetName() +
                      "' has no surface attach point");
}

void GravityComponent::FixedUpdate() {
  if (_potentialDropActivator && GetProp()->GetMovableComponent()->IsDragActive()) {
    _potentialDropActivator->TryBeginOrEndPotentialDrop();
  }
}

// Finding the surface

std::optional<PotentialLanding> GravityComponent::GetPotentialPropParentAndPosition(const PropPredicate& filter,
                                                                                    Mover by) {
  const Ref<PropComponent> prop = GetProp();
  const auto judge = [&](Ref<PropComponent> candidate, Ref<RaycastTarget> target) {
    if (!target->GetSurface() || prop->HasChildRecursive(candidate)) return RaycastFilterResult::IgnoreTarget;
    // Nobody looks in a bin for what a finger hasn't put there.
    const bool isOpen = by == Mover::Finger || !candidate->HasTag<TrashcanComponent>();
    return isOpen && (!filter || filter(candidate)) ? RaycastFilterResult::None
                                                    : RaycastFilterResult::ActLikeFallDownArea;
  };
  const std::optional<RaycastSystemResult> result =
      GetGameplaySession()->GetRaycastSystem()->Raycast(_gravityRaycastSources, judge);
  if (!result || IsBeyondGround(result->RaycastTarget->GetProp())) return std::nullopt;

  prop->SetCurrentAttachPoint(GetAttachPointForRaycastSource(result->RaycastSource));
  const FallTarget target =
      FindRestingPlace(prop, result->RaycastTarget->GetSurface(), Vector3(result->RaycastHitPoint, 0), by);
  return PotentialLanding{target.Surface, target.Position,
                          prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition()};
}

/// Below the ground is the tray: what is let go above the one never falls on into the other.
bool GravityComponent::IsBeyondGround(Ref<PropComponent> target) const {
  const Ref<PropParent> ground = GetGameplaySession()->GetGroundSurface();
  const bool isTray = target->GetCharacterTrayComponent() || target->IsPropInCharacterTrayRecursive();
  return ground && isTray &&
         GetTransform()->GetPosition().y >= ground->RequireComponent<Collider>()->GetBounds().GetMin().y;
}

PotentialLanding GravityComponent::FindLanding(const PropPredicate& filter, Mover by) {
  const std::optional<PotentialLanding> landing = GetPotentialPropParentAndPosition(filter, by);
  return landing ? *landing : FindNearestPointOfGround(by);
}

void GravityComponent::FallToSurfaceFromPoint(bool fallAnimationEnabled, const PropPredicate& filter, Mover by) {
  const PotentialLanding landing = FindLanding(filter, by);
  landing.Surface->ForceAddChild(GetProp(), landing.WorldPosition, fallAnimationEnabled, landing.Offset);
}

void GravityComponent::FallFromFinger(bool fallAnimationEnabled, const PropPredicate& filter) {
  const Ref<PropParent> receiver = _potentialDropActivator ? _potentialDropActivator->FindReceiver() : nullptr;
  if (!receiver) return FallToSurfaceFromPoint(fallAnimationEnabled, filter, Mover::Finger);

  const Ref<SurfaceAttachPointComponent> foot = GetProp()->GetAttachPoint();
  GetProp()->SetCurrentAttachPoint(foot);
  const FallTarget place = receiver->GetPropParentWithFallPosition(GetProp(), GetTransform()->GetPosition());
  place.Surface->ForceAddChild(GetProp(), place.Position, fallAnimationEnabled, foot->GetAttachPivotLocalPosition());
}

bool GravityComponent::IsAbove(Ref<PropParent> surface) const {
  const auto judge = [&](Ref<PropComponent>, Ref<RaycastTarget> target) {
    return target->GetSurface() == surface ? RaycastFilterResult::None : RaycastFilterResult::IgnoreTarget;
  };
  return GetGameplaySession()->GetRaycastSystem()->Raycast(_gravityRaycastSources, judge).has_value();
}

PotentialLanding GravityComponent::FindNearestPointOfGround(Mover by) {
  const Ref<PropParent> ground = GetGameplaySession()->GetGroundSurface();
  const Ref<Collider> area = ground->RequireComponent<Collider>();
  Vector2 from = GetTransform()->GetPosition();
  // Whoever covers all of it, and takes nothing, stands at the very front.
  if (IsAbove(ground)) from.y = area->GetBounds().GetMin().y;
  const Ref<SurfaceAttachPointComponent> foot = GetProp()->GetAttachPoint();
  GetProp()->SetCurrentAttachPoint(foot);
  const FallTarget place = FindRestingPlace(GetProp(), ground, Vector3(area->ClosestPoint(from), 0), by);
  return {place.Surface, place.Position, foot->GetAttachPivotLocalPosition()};
}

// The fall

void GravityComponent::FallToFixedPosition(Vector3 worldPosition, bool fallAnimationEnabled,
                                           bool bounceAnimationEnabled) {
  _landSurface = GetProp()->GetParentSurface();
  _landPosition = Vector3(Vector2(_landSurface->GetTransform()->InverseTransformPoint(worldPosition)), 0);
  _verticalVelocity = 0;
  _bounceAnimationEnabled = bounceAnimationEnabled;
  GetGameplaySession()->RequestSortingOrderUpdate();  // also for another place of the surface that it is on
  _tweener->StopTween(std::exchange(_moveHorizontalTween, nullptr), false);
  _tweener->StopTween(std::exchange(_bounceTween, nullptr), false);

  if (!fallAnimationEnabled) {
    GetTransform()->SetLocalPosition(_landPosition);
    return SetIsFallingDown(false);
  }

  const Vector3 position = GetTransform()->GetPosition();
  const float fallDistance = position.y - worldPosition.y;
  _isRising = fallDistance <= 0;
  if (!Approximately(position.x, worldPosition.x)) {
    const float fallTime = GetAcceleration() > 0 ? std::sqrt(2 * std::abs(fallDistance) / GetAcceleration()) : 0;
    const float duration = std::max(fallTime, MovableSettings::GravityHorizontalTweenMinDuration);
    _moveHorizontalTween = _tweener->StartTween(TweenType::LocalPosition, _landPosition, 0, duration, EaseType::Linear,
                                                TweenConstraints::X);
  }
  SetIsFallingDown(!_isZeroGravityEnabled);
}

float GravityComponent::GetGravity() const {
  return _enableGravityOverride ? _gravityOverrideValue : GameplaySettings::Current.MovableSettings.Gravity;
}

float GravityComponent::GetAcceleration() const {
  return -GetGravity() * (_isRising ? MovableSettings::GravityUpMultiplier : 1);
}

void GravityComponent::Update() {
  if (!_isFallingDown || GetProp()->IsDespawning()) return;
  if (GetProp()->GetParentSurface() != _landSurface) return SetIsFallingDown(false);  // it was put elsewhere

  _verticalVelocity += GetAcceleration() * Clock::GetDeltaTime();
  const float step = _verticalVelocity * Clock::GetDeltaTime();
  Vector3 position = GetTransform()->GetLocalPosition();
  position.y = _isRising ? std::min(position.y + step, _landPosition.y) : std::max(position.y - step, _landPosition.y);
  GetTransform()->SetLocalPosition(position);

  const bool isSliding = _moveHorizontalTween && _moveHorizontalTween->IsPlaying();
  if (position.y == _landPosition.y && !isSliding) Land();
}

void GravityComponent::Land() {
  const Ref<PropParent> surface = _landSurface;
  TryPlayLandAudioEvent();
  if (!_isRising && _bounceAnimationEnabled) EnqueueBounceTween();
  SetIsFallingDown(false);
  surface->InvokeOnChildLandedEvents(GetProp());
  GetProp()->InvokeOnPropLandedEvents();
}

void GravityComponent::SetIsFallingDown(bool isFalling) {
  if (std::exchange(_isFallingDown, isFalling) != isFalling) OnFallingDownStateChanged.Raise(isFalling);
}

float GravityComponent::GetLandPositionY() const {
  if (!GetProp()->GetParentSurface()) return GetTransform()->GetPosition().y;
  return GetProp()->GetParentSurface()->GetTransform()->TransformPoint(_landPosition).y;
}

std::optional<Vector3> GravityComponent::GetPendingLandPosition() const {
  if (!_landSurface || _landSurface != GetProp()->GetParentSurface()) return std::nullopt;
  if (_isFallingDown || (_bounceTween && _bounceTween->IsPlaying())) return _landPosition;
  if (!_moveHorizontalTween || !_moveHorizontalTween->IsPlaying()) return std::nullopt;
  return Vector3(_landPosition.x, GetTransform()->GetLocalPosition().y, 0);  // weightless
}

void GravityComponent::TryPlayLandAudioEvent() {
  const Ref<AudioEventData> sound = _landAudioEventDataOverride
                                        ? _landAudioEventDataOverride
                                        : MovableComponent::GetConfig().GetLandEndAudioEventData();
  if (sound) AudioManager::PlayOneShot(sound, GetTransform());
}

void GravityComponent::EnqueueBounceTween() {
  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  _landSurface = GetProp()->GetParentSurface();
  _landPosition = GetProp()->GetLocalPositionInternal();
  _bounceTween =
      EnqueueAdditiveCurveTween(settings.GravityBounceDuration, settings.GravityBounceOverlap,
                                MovableComponent::GetConfig().GetDropPositionCurve(), settings.GravityBounceIntensity);
}

void GravityComponent::EnqueuePutDownTween() {
  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  EnqueueAdditiveCurveTween(settings.GravityPutDownDuration, settings.GravityPutDownOverlap,
                            MovableComponent::GetConfig().GetPutDownPositionCurve(), settings.GravityPutDownIntensity);
}

Shared<TweenBase> GravityComponent::EnqueueAdditiveCurveTween(float duration, float overlap, const Curve& curve,
                                                              float intensity) {
  const float delay = _tweener->ComputeOverlapDelayWithPreviousTween(duration, overlap);
  return _tweener->StartTween({TweenType::Position},
                              MakeShared<TweenVector3YCurveAdditive>(delay, duration, curve, intensity));
}

REGISTER(AttachPointToSources)
REGISTER(GravityComponent, &GravityComponent::FallToSurface, &GravityComponent::EnqueueBounceTween,
         &GravityComponent::EnqueuePutDownTween, &GravityComponent::TryPlayLandAudioEvent,
         &GravityComponent::SetIsZeroGravityEnabled)

}  // namespace Corvane::World
