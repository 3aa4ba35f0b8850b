/*
 * Changes props as they come onto a surface or leave it. The base ties the surface's three events
 * to virtual methods, and the derived tags fill in those that they need, either to block moving
 * through a whole load or to set the child's transform.
 */
#include "game/Gameplay/children/OnChildChangedComponent.h"

#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void OnChildChangedComponent::OnPropInitialized(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  if (!_propParent) return;
  UntilDespawn(_propParent->OnChildAdded.Add(this, &OnChildChangedComponent::OnChildAdded));
  UntilDespawn(_propParent->OnChildLanded.Add(this, &OnChildChangedComponent::OnChildLanded));
  UntilDespawn(_propParent->OnChildRemoved.Add(this, &OnChildChangedComponent::OnChildRemoved));
}

void OnChildAddedBlockMoving::SetMovingEnabled(Ref<PropComponent> prop, bool isEnabled) const {
  if (_allowInLevelEditor && LevelEditorHelper::IsActive()) return;
  if (const Ref<MovableComponent> movable = prop->GetMovableComponent()) {
    // Turning on again spares props that aren't movable in themselves: they stay off.
    movable->SetEnabled(isEnabled && movable->IsMovableProp());
  }
  // Stopping here leaves the props above to that tag, so they stay blocked when this one is
  // released.
  if (prop->HasTag<OnChildAddedBlockMoving>()) return;  // it looks after its own load
  for (Ref<PropComponent> child : prop->GetChildren().Backwards()) SetMovingEnabled(child, isEnabled);
}

void OnChildChangedTransform::ApplyAt(PropParentCallback moment, Ref<PropComponent> child) const {
  if (moment == _listenCallback) Apply(child);
}

void OnChildChangedTransformRotation::Apply(Ref<PropComponent> child) const {
  // Sets the angles, adding nothing to the old ones. Under a parent turned by 30 degrees about z,
  // a _rotation of 90 ends at 120 in the world if local, else at 90.
  _useLocal ? child->GetTransform()->SetLocalEulerAngles(_rotation) : child->GetTransform()->SetEulerAngles(_rotation);
}

void OnChildChangedTransformScale::Apply(Ref<PropComponent> child) const {
  // A running tween would go on to write its own scale over this one.
  if (child->GetMovableComponent()) child->GetMovableComponent()->StopScaleToTargetScaleTween();
  child->GetTransform()->SetLocalScale(_scale);
}

REGISTER(OnChildChangedComponent)
REGISTER(OnChildAddedBlockMoving)
REGISTER(OnChildChangedTransform)
REGISTER(OnChildChangedTransformRotation)
REGISTER(OnChildChangedTransformScale)

}  // namespace Corvane::World
