/*
 * Moves props over the ice frame by frame, each at a random speed of its own. They come in through
 * Admit, on landing or after loading, and leave through OnChildRemoved; in between, a change among
 * the children of one of them makes the rink ask its conditions again and add or park skaters.
 * _watches covers what was admitted, skating or not, while _skatingProps holds those that Update
 * moves. Free skaters head for random points of the collider; the others follow a curve and lean
 * with its slope.
 */
#include "game/places/snow-valley/IceRinkComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/rides/Riders.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/util/TransformExtensions.h"

namespace Corvane::World {

void IceRinkComponent::OnPropInitialized(Shared<SavedProp>) {
  _surface = RequireComponent<Surface>();
  _collider = RequireComponent<Collider>();
  UntilDespawn(_surface->OnChildLanded.Add(this, [this](Ref<PropComponent> prop) { Admit(prop, std::nullopt); }));
  UntilDespawn(_surface->OnChildRemoved.Add(this, &IceRinkComponent::OnChildRemoved));
  if (const Ref<MovableComponent> movable = GetProp()->GetMovableComponent())
    UntilDespawn(movable->OnDragEnded.Add(this, [this] { _colliderBounds.reset(); }));
}

void IceRinkComponent::OnPropLoaded() {
  const float height = _collider->GetBounds().GetSize().y;
  // The offset matters only to those who skate from side to side: at a height of 6, their paths
  // are raised by 2 to 4.
  for (Ref<PropComponent> prop : _surface->GetChildren())
    Admit(prop, Vector2(0, Random::Range(height / 3, 2 * height / 3)));
}

const Bounds& IceRinkComponent::GetColliderBounds() {
  // Measured once, then kept until a drag of the rink ends.
  if (!_colliderBounds) _colliderBounds = _collider->GetBounds();
  return *_colliderBounds;
}

// Who skates

void IceRinkComponent::Admit(Ref<PropComponent> prop, std::optional<Vector2> offset) {
  if (prop->GetParentSurface() != _surface) return;

  // Kept even for a prop that may not skate yet, since a change of its children can make the
  // condition pass later.
  _watches.push_back({prop, prop->OnChildrenChanged.Add(this, &IceRinkComponent::OnChildrenOfSkaterChanged)});
  if (!FindSkater(prop) && Passes(_condition, GetProp(), prop)) AddSkater(prop, offset);
}

void IceRinkComponent::OnChildRemoved(Ref<PropComponent> prop) {
  std::erase_if(_watches, [&](const Watch& watch) { return watch.Prop == prop; });
  SetLean(prop, 0);
  if (const std::optional<size_t> index = FindSkater(prop)) RemoveSkater(*index);
}

void IceRinkComponent::OnChildrenOfSkaterChanged() {
  // The event does not tell whose children changed, so the whole surface is gone through.
  for (Ref<PropComponent> prop : _surface->GetChildren()) {
    for (Ref<PropComponent> child : prop->GetChildren())
      TransformExtensions::ResetLocalRotation(child->GetTransform(), child->IsMirrored() != prop->IsMirrored());
    if (prop->IsFallingDown()) continue;  // it is asked when it lands

    const bool maySkate = Passes(_condition, GetProp(), prop);
    const std::optional<size_t> index = FindSkater(prop);
    if (maySkate && !index) AddSkater(prop, std::nullopt);
    if (!maySkate && index) Park(*index);
  }
}

std::optional<size_t> IceRinkComponent::FindSkater(Ref<PropComponent> prop) const {
  const auto found = std::ranges::find(_skatingProps, prop, &SkatingProp::Prop);
  if (found == _skatingProps.end()) return std::nullopt;
  return found - _skatingProps.begin();
}

void IceRinkComponent::AddSkater(Ref<PropComponent> prop, std::optional<Vector2> offset) {
  Riders::SetActionIndex(prop, _animationActionIndex);

  const Vector2 position = prop->GetTransform()->GetLocalPosition();
  // The target starts at the prop's own place, so the first free step finds it reached and chooses
  // a real one.
  SkatingProp skater{prop, position, {}, Random::Range(_minMaxSkatingSpeed.x, _minMaxSkatingSpeed.y)};
  if (_horizontalOnlyMovementCondition && _horizontalOnlyMovementCondition->CanInvoke(GetProp(), prop)) {
    skater.HorizontalOnly = true;
    skater.TargetLocalPos.y = GetPathHeight(position.x);
    // Without a given offset, the path is shifted to run through the prop's place: at height 3,
    // where the curve is at 1, the offset is (0, 2).
    skater.Offset = offset.value_or(position - skater.TargetLocalPos);
  }
  _skatingProps.push_back(skater);
}

void IceRinkComponent::RemoveSkater(size_t index) {
  Riders::SetActionIndex(_skatingProps[index].Prop, Riders::NoAction);
  _skatingProps.erase(_skatingProps.begin() + index);
}

void IceRinkComponent::Park(size_t index) {
  const Ref<PropComponent> prop = _skatingProps[index].Prop;
  // The index keeps parked props apart: at a height of 5, the second of four gets 1 + 0.25. This
  // needs the size before RemoveSkater shrinks the list.
  const float y = _collider->GetBounds().GetSize().y / 5 + static_cast<float>(index) / _skatingProps.size();
  SetLean(prop, 0);
  prop->GetTransform()->SetLocalPosition({0, y, 0});
  RemoveSkater(index);
}

// Skating

void IceRinkComponent::Update() {
  for (size_t i = _skatingProps.size(); i-- > 0;) {
    SkatingProp& skater = _skatingProps[i];
    const Ref<CharacterAnimatorController> animator = Riders::GetAnimator(skater.Prop);
    if (animator && animator->GetActionIndex() < 1) animator->SetActionIndex(_animationActionIndex);  // after an action
    skater.HorizontalOnly ? SkateFromSideToSide(skater) : SkateFreely(skater);
  }
  Riders::Sort(GetProp());
}

void IceRinkComponent::SkateFreely(SkatingProp& skater) {
  const Vector2 position = skater.Prop->GetTransform()->GetLocalPosition();
  const Vector2 rest = skater.TargetLocalPos - position;
  // Both sides are squared: a threshold of 0.04 means 0.2 units. The steps shrink with the way
  // that is left, so a skater would otherwise creep towards its target without turning to a new
  // one.
  if (dot(rest, rest) <= _sqrDistanceReachedThreshold) skater.TargetLocalPos = ChooseTarget();

  const Vector2 velocity =
      ClampMagnitude((skater.TargetLocalPos - position) * skater.SkatingSpeed, _minMaxSkatingSpeed.y);
  skater.Prop->GetTransform()->SetLocalPosition({position + velocity * Clock::GetDeltaTime(), 0});
}

Vector2 IceRinkComponent::ChooseTarget() {
  const Vector3 min = GetColliderBounds().GetMin();
  const Vector3 max = GetColliderBounds().GetMax();
  // Drawn from the box around the collider; ClosestPoint then brings a point outside the shape
  // back to it.
  const Vector2 point{Random::Range(min.x, max.x), Random::Range(min.y, max.y)};
  return GetTransform()->InverseTransformPoint({_collider->ClosestPoint(point), 0});
}

void IceRinkComponent::SkateFromSideToSide(SkatingProp& skater) {
  float x = skater.Prop->GetTransform()->GetLocalPosition().x - skater.Offset.x;
  if (std::abs(x - skater.TargetLocalPos.x) <= _sqrDistanceReachedThreshold) {
    skater.TargetLocalPos.x = -Sign(x) * _horizontalMovementExtent;
    if (_sfxOnHorizontalDirectionChange) AudioManager::PlayOneShot(_sfxOnHorizontalDirectionChange, GetTransform());
  }

  const float lowest = _horizontalSkatingMinMaxSpeed.x;
  const float highest = _horizontalSkatingMinMaxSpeed.y;
  // Progress is 0.5 in the middle, which gives the highest factor, and 0 or 1 at the ends, which
  // gives the lowest. With 1 and 3, a quarter of the way along gives 2, times the skater's own
  // speed.
  const float factor = skater.SkatingSpeed * Lerp(lowest, highest, 1 - 2 * std::abs(GetProgress(x) - 0.5f));
  x += Clamp((skater.TargetLocalPos.x - x) * factor, -highest, highest) * Clock::GetDeltaTime();
  skater.Prop->GetTransform()->SetLocalPosition({skater.Offset + Vector2(x, GetPathHeight(x)), 0});
  SetLean(skater.Prop, GetPathAngle(x));
}

float IceRinkComponent::GetProgress(float x) const {
  return InverseLerp(-_horizontalMovementExtent, _horizontalMovementExtent, x);
}

float IceRinkComponent::GetPathHeight(float x) const {
  return _horizontalMovementCurve.Evaluate(GetProgress(x)) * _verticalMovementExtent;
}

// That of the curve itself, before it is stretched to the extents.
float IceRinkComponent::GetPathAngle(float x) const {
  constexpr float step = 0.0001f;
  // At an end one of the two points is clamped, so the rise is divided by the real gap, about
  // 0.0001 there instead of 0.0002.
  const float before = std::max(GetProgress(x) - step, 0.0f);
  const float after = std::min(GetProgress(x) + step, 1.0f);
  const float rise = _horizontalMovementCurve.Evaluate(after) - _horizontalMovementCurve.Evaluate(before);
  return std::atan(rise / (after - before)) * RadiansToDegrees;
}

void IceRinkComponent::SetLean(Ref<PropComponent> prop, float degrees) {
  // The half turn of a mirrored prop is applied first, the lean after it. In the other order a
  // mirrored prop would lean to the opposite side.
  prop->GetTransform()->SetRotation(FromEuler({0, 0, degrees}) * FromEuler({0, prop->IsMirrored() ? 180 : 0, 0}));
}

REGISTER(IceRinkComponent)

}  // namespace Corvane::World
