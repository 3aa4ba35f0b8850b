#include "game/Gameplay/surfaces/PropParent.h"

#include "engine/core/Format.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

void PropParent::ForceAddChild(Ref<PropComponent> child, Vector3 worldPosition, bool animate, Vector3 offset) {
  if (!TakeChild(child)) return;
  if (const Ref<GravityComponent> gravity = child->GetGravityComponent()) {
    gravity->FallToFixedPosition(worldPosition - offset, animate && !_neverAnimate, _bounceAnimationEnabled);
  } else {
    child->GetTransform()->SetPosition(worldPosition - offset);
  }
  if (_children.Contains(child)) return;

  _children.Add(child);
  InvokeOnChildAddedEvents(child);
}

void PropParent::ForceAddChildWithoutFalling(Ref<PropComponent> child) {
  if (_children.Contains(child)) {
    throw InvalidOperationError(Format("Child {0} already added to parent {1}", child->GetId(), GetProp()->GetId()));
  }
  if (!TakeChild(child)) return;

  _children.Add(child);
  InvokeOnChildAddedEvents(child);
  InvokeOnChildAddedWithoutFallingEvents(child);
}

bool PropParent::TakeChild(Ref<PropComponent> child) {
  if (!child->IsDespawning()) child->SetParentSurface(this);
  return !child->IsDespawning() && child->GetParentSurface() == this;
}

void PropParent::ListChild(Ref<PropComponent> child) { _children.Add(child); }

void PropParent::RemoveChild(Ref<PropComponent> child) {
  _children.Remove(child);
  InvokeOnChildRemovedEvents(child);
}

FallTarget PropParent::GetPropParentWithFallPosition(Ref<PropComponent>, Vector3 worldPosition) {
  return {this, worldPosition};
}

void PropParent::InvokeOnChildAddedEvents(Ref<PropComponent> child) {
  _onChildAdded.Raise();
  _onChildAddedWithProp.Raise(child);
  OnChildAdded.Raise(child);
}

void PropParent::InvokeOnChildAddedWithoutFallingEvents(Ref<PropComponent> child) {
  _onChildAddedWithoutFalling.Raise(child);
  OnChildAddedWithoutFalling.Raise(child);
}

void PropParent::InvokeOnChildLandedEvents(Ref<PropComponent> child) {
  _onChildLanded.Raise(child);
  OnChildLanded.Raise(child);
}

void PropParent::InvokeOnChildRemovedEvents(Ref<PropComponent> child) {
  _onChildRemoved.Raise(child);
  OnChildRemoved.Raise(child);
}

ParentVisualType PropParent::GetVisualType() const {
  if (!GetProp()->IsMirrored()) return _visualType;
  if (_visualType == ParentVisualType::BedRight) return ParentVisualType::BedLeft;
  if (_visualType == ParentVisualType::BedLeft) return ParentVisualType::BedRight;
  return _visualType;
}

void PropParent::SetLockChildRotation(bool isLocked) {
  _lockChildRotation = isLocked;
  const Ref<SynchronizeTransformComponent> follower = GetComponent<SynchronizeTransformComponent>();
  if (!follower) return;
  follower->SetSyncRotation(!isLocked);
  if (isLocked) GetTransform()->SetLocalRotation(Quaternion());
}

void PropParent::OnInit(Shared<SavedProp>) { _lockChildPosition = _lockChildRotation; }

void PropParent::OnPropLoaded() {
  for (Ref<PropComponent> child : _children.Clone()) _onPropChildLoaded.Raise(child);
}

REGISTER(PropParent, &PropParent::SetLockChildRotation, &PropParent::SetLockChildPosition,
         &PropParent::SetBounceAnimationEnabled, &PropParent::SetRenderFollowTarget)
REGISTER(Surface)

}  // namespace Corvane::World
