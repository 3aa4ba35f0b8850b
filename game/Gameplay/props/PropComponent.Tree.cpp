#include "game/Gameplay/props/PropComponent.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

Ref<PropComponent> PropComponent::GetParentProp() const { return _parentSurface ? _parentSurface->GetProp() : nullptr; }

void PropComponent::SetParentSurface(Ref<PropParent> newSurface) {
  if (newSurface == _parentSurface) return;

  const Ref<PropComponent> newParent = newSurface->GetProp();
  if (newParent == this || HasChildRecursive(newParent)) {
    throw InvalidOperationError(Format("Prop {0} can't rest on itself.", _id));
  }

  const Ref<PropParent> oldSurface = _parentSurface;
  if (oldSurface) {
    LeaveParentSurface();
    oldSurface->GetProp()->OnChildrenChanged.Raise();
    if (_isDespawning) return;
    if (_parentSurface != oldSurface) LeaveParentSurface();  // a listener has put it somewhere meanwhile
  }

  _parentSurface = newSurface;
  const Ref<Transform> transform = GetTransform();
  // Its size is its own. Whoever takes it may just be larger, in a finger's grip, or smaller, in a preview.
  const Vector3 size = transform->GetLocalScale();
  transform->SetParent(newSurface->GetTransform(), Keep::WorldPlace);
  transform->SetLocalScale(size);
  transform->SetLocalPosition(Vector3(Vector2(transform->GetLocalPosition()), 0));
  newParent->_children.Add(this);

  _onParentChanged.Raise(newSurface);
  OnParentChanged.Raise(newSurface);
  newParent->OnChildrenChanged.Raise();
  _gameplaySession->GetGameEventBus()->OnPropParentChanged.Raise(this, oldSurface, newSurface);
}

// Those who hear of it still find the old surface as this prop's.
void PropComponent::LeaveParentSurface() {
  if (GetParentProp()->_children.Remove(this)) _parentSurface->RemoveChild(this);
}

int PropComponent::GetChildrenCount(const PropPredicate& predicate) const {
  int count = 0;
  for (Ref<PropComponent> child : _children) count += (predicate(child) ? 1 : 0) + child->GetChildrenCount(predicate);
  return count;
}

bool PropComponent::HasChildRecursive(Ref<PropComponent> prop) const {
  if (!prop || prop->_isDespawning) return false;
  for (Ref<PropComponent> above = prop->GetParentProp(); above; above = above->GetParentProp()) {
    if (above == this) return true;
  }
  return false;
}

void PropComponent::GetParents(List<Text>& ids) const {
  for (Ref<PropComponent> above = GetParentProp(); above; above = above->GetParentProp()) ids.Add(above->_id);
}

bool PropComponent::IsPropInCharacterTrayRecursive() const {
  const Ref<PropComponent> parent = GetParentProp();
  return parent && (parent->_characterTrayComponent || parent->IsPropInCharacterTrayRecursive());
}

void PropComponent::UnparentChildrenByPredicate(const PropPredicate& predicate) {
  UnparentChildrenByPredicate({Ref(this)}, predicate);
}

void PropComponent::UnparentChildrenByCondition(List<Ref<PropComponent>> propsToIgnore,
                                                Shared<PropInteractionCondition> condition) {
  UnparentChildrenByPredicate(propsToIgnore, [&](Ref<PropComponent> child) { return Passes(condition, this, child); });
}

void PropComponent::UnparentChildrenByPredicate(List<Ref<PropComponent>> propsToIgnore,
                                                const PropPredicate& predicate) {
  const auto mayLandOn = [&](Ref<PropComponent> target) { return !propsToIgnore.Contains(target); };
  for (Ref<PropParent> surface : _tags.GetPropParents()) {
    for (Ref<PropComponent> child : _children.Clone().Backwards()) {
      if (child->_parentSurface != surface || child->_isDespawning || (predicate && !predicate(child))) continue;
      FallStraightDown(child, mayLandOn);
    }
  }
}

// Where it is

Ref<SurfaceAttachPointComponent> PropComponent::GetAttachPoint() const {
  if (!_defaultSurfaceAttachPoint) throw InvalidOperationError("_defaultSurfaceAttachPoint not set on " + GetName());
  return _defaultSurfaceAttachPoint;
}

Ref<SurfaceAttachPointComponent> PropComponent::GetAttachPointForRaycastTarget(Ref<PropComponent> attachProp,
                                                                               Ref<PropComponent> snapPointProp,
                                                                               Ref<RaycastTarget> raycastTarget) const {
  if (!_gravityComponent) return nullptr;
  for (const AttachPointToSources& entry : _gravityComponent->GetAttachPointsToSources()) {
    for (Ref<RaycastSource> source : entry.RaycastSources) {
      if (raycastTarget->CheckCondition(snapPointProp, attachProp, source)) return entry.SurfaceAttachPoint;
    }
  }
  return nullptr;
}

bool PropComponent::IsFallingDown() const { return _gravityComponent && _gravityComponent->IsFallingDown(); }

bool PropComponent::IsFallingToKnownHeight() const { return _gravityRaycastEnabled && IsFallingDown(); }

Vector3 PropComponent::GetPositionInternal() const {
  Vector3 position = GetTransform()->GetPosition();
  if (!_gravityRaycastEnabled || !_gravityComponent || !_parentSurface) return position;
  // Also while it bounces: sorted by that height it would stay behind what it has come down before.
  if (const std::optional<Vector3> landPosition = _gravityComponent->GetPendingLandPosition())
    position.y = _parentSurface->GetTransform()->TransformPoint(*landPosition).y;
  return position;
}

Vector3 PropComponent::GetLocalPositionInternal() const {
  if (!_parentSurface) return GetPositionInternal();
  if (_gravityComponent) {
    if (const std::optional<Vector3> landPosition = _gravityComponent->GetPendingLandPosition()) return *landPosition;
  }

  // The way through the world would cost the last digits, and a saved room would creep.
  const Ref<Transform> transform = GetTransform();
  if (transform->GetParent() == _parentSurface->GetTransform()) return transform->GetLocalPosition();
  return _parentSurface->GetTransform()->InverseTransformPoint(transform->GetPosition());
}

float PropComponent::GetPositionY() const {
  const float offset = _orderableComponent ? _orderableComponent->GetPositionYOffset() : 0;
  if (!IsFallingToKnownHeight() && _movableComponent && _movableComponent->IsDragActive() &&
      _movableComponent->GetPotentialPropParent()) {
    return _movableComponent->GetPotentialFallPosition().y + offset;
  }
  return GetPositionInternal().y + _currentAttachPoint->GetAttachPivotLocalPosition().y + offset;
}

void PropComponent::InvokeOnPropLandedEvents() { _gameplaySession->GetGameEventBus()->OnPropLanded.Raise(this); }

void PropComponent::LateUpdate() {
  if (!_parentSurface || _isDespawning) return;
  FollowSurfaceLocks(*_parentSurface);
  if (!_strays.empty()) DropStrays();
}

void PropComponent::FollowSurfaceLocks(const PropParent& surface) {
  if (surface.GetLockChildRotation()) GetTransform()->SetRotation(_isMirrored ? Quaternion(0, 0, 1, 0) : Quaternion());
  const bool isArriving = _gravityComponent && _gravityComponent->GetPendingLandPosition();
  if (surface.GetLockChildPosition() && !isArriving) {
    // A hand holds more than one when the creator has taken much off: as a pile, or the last would hide the others.
    const int below = std::max(0, surface.GetChildren().IndexOf(this));
    const Vector3 pile(0, 0.4f * static_cast<float>(below), 0);
    const Vector3 pivot = _currentAttachPoint->GetAttachPivotLocalPosition() * GetTransform()->GetWorldScale();
    GetTransform()->SetPosition(surface.GetTransform()->GetPosition() + pile - pivot);
  }
}

}  // namespace Corvane::World
