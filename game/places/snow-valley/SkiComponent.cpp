/*
 * Keeps a ski prop's riders, facing and tilt in step with the slope it is on, then glides it out
 * onto the ground. Each change of surface sets whether it is on a slope, and riders who land take
 * their action from that. The slope calls OnLandedOnSlope and then moves the prop itself; at the
 * foot, OnReachedSlopeEnd fixes both ends of the glide and enables Update. Update moves the prop
 * between them and hands it to the ground surface.
 */
#include "game/places/snow-valley/SkiComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/rides/Riders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/places/snow-valley/SlopeBehaviourComponent.h"
#include "game/util/VectorExtensions.h"

namespace Corvane::World {

void SkiComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(GetProp()->OnParentChanged.Add(this, &SkiComponent::OnParentChanged));
  UntilDespawn(_attachSurface->OnChildLanded.Add(this, &SkiComponent::OnRiderLanded));
  UntilDespawn(_attachSurface->OnChildRemoved.Add(
      this, [this](Ref<PropComponent> rider) { SetAnimation(rider, Riders::NoAction); }));
  SetEnabled(false);
}

void SkiComponent::OnParentChanged(Ref<PropParent> surface) {
  const Ref<SlopeBehaviourComponent> slope = SlopeBehaviourComponent::Of(surface);
  _isOnSlope = slope != nullptr;
  if (slope) _currentSlopeBehaviour = slope;
  SetEnabled(false);  // whoever takes it ends its glide, where it is
}

// Its riders

int SkiComponent::GetAnimationActionIndex() const { return _isOnSlope ? _animationActionIndex : Riders::NoAction; }

void SkiComponent::OnRiderLanded(Ref<PropComponent> rider) {
  Riders::Straighten(rider);
  SetAnimation(rider, GetAnimationActionIndex());
}

void SkiComponent::SetAnimation(Ref<PropComponent> rider, int actionIndex) const {
  if (_attachSurface->GetVisualType() == ParentVisualType::Default) Riders::SetActionIndex(rider, actionIndex);
}

void SkiComponent::SetAnimationOfAll(int actionIndex) const {
  for (Ref<PropComponent> rider : _attachSurface->GetChildren()) SetAnimation(rider, actionIndex);
}

// The run

void SkiComponent::OnLandedOnSlope(Ref<SlopeBehaviourComponent> slope) {
  _currentSlopeBehaviour = slope;
  // Drawn with _slopesRight false, a prop needs mirroring on a slope that rises to the right.
  // MirrorProp is called only if the present state differs from the one needed.
  const bool wantsMirroring = _slopesRight != slope->GetSlopedToRight();
  if (wantsMirroring != GetProp()->IsMirrored()) GetProp()->MirrorProp(true);
  SetAnimationOfAll(GetAnimationActionIndex());  // after the mirroring, for which a character leaves and comes back
  if (!_tiltOnSlope) return;

  const Ref<Transform> transform = GetProp()->GetTransform();
  const float tilt = slope->GetPerpendicularAngleUp() * _slopeTiltAngleMultiplier;
  transform->SetLocalEulerAngles(VectorExtensions::WithZ(transform->GetEulerAngles(), _slopesRight ? -tilt : tilt));
}

void SkiComponent::OnReachedSlopeEnd() {
  // The slope's surface still holds the prop during the glide, so OnParentChanged hasn't cleared
  // this. Riders who land meanwhile must get no action.
  _isOnSlope = false;
  SetAnimationOfAll(Riders::NoAction);

  const Ref<Transform> transform = GetProp()->GetTransform();
  _finishStartRotation = transform->GetLocalRotation();
  _finishEndRotation = FromEuler(VectorExtensions::WithZ(transform->GetLocalEulerAngles(), 0));
  _finishStartPosition = transform->GetPosition();
  _finishEndPosition = FindPlaceToStop();
  _finishTimer = 0;
  SetEnabled(true);
}

/// Beyond whoever has stopped there before.
Vector2 SkiComponent::FindPlaceToStop() const {
  const float way = _currentSlopeBehaviour->GetSlopedToRight() ? -_finishDistance : _finishDistance;
  const Vector3 foot = GetProp()->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
  // The search is for the point where the foot rests, so the pivot's offset is added here and
  // taken off the result.
  const Vector3 nearest = GetTransform()->GetPosition() + foot + Vector3(way, 0, 0);
  // With way -2 and nearest.x 10, a place at 9 gives 2 and is accepted; one at 11 gives -2 and is
  // refused.
  const auto isAhead = [&](Vector3 place) { return (place.x - nearest.x) * way >= 0; };
  const Ref<PropParent> ground = GetGameplaySession()->GetGroundSurface();
  return FindRestingPlace(GetProp(), ground, nearest, Mover::Game, isAhead).Position - foot;
}

void SkiComponent::OnRemovedFromSlope() { SetAnimationOfAll(Riders::NoAction); }

void SkiComponent::Update() {
  // A _finishTime of 0 skips this branch, so nothing is divided by it.
  if (_finishTimer < _finishTime) {
    _finishTimer += Clock::GetDeltaTime();
    return ShowGlide(_finishTimer / _finishTime);
  }

  SetEnabled(false);
  // The exact end is set first, because the ground then takes the prop without a fall.
  ShowGlide(1);
  GetGameplaySession()->GetGroundSurface()->ForceAddChildWithoutFalling(GetProp());
}

void SkiComponent::ShowGlide(float progress) {
  const Ref<Transform> transform = GetProp()->GetTransform();
  transform->SetPosition({Lerp(_finishStartPosition, _finishEndPosition, progress), 0});
  if (_tiltOnSlope) transform->SetLocalRotation(Lerp(_finishStartRotation, _finishEndRotation, progress));
}

REGISTER(SkiComponent)

}  // namespace Corvane::World
