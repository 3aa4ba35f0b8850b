/*
 * Deactivates the objects of whole surfaces, or disables just the colliders of the drop targets,
 * and remembers the state last asked for of each.
 */
#include "game/Gameplay/surfaces/SurfaceDisablerComponent.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void SurfaceDisablerComponent::OnPropInitialized(Shared<SavedProp>) {
  // Both setters run even for a default of true, since the remembered states start as false and
  // would contradict the scene until a setter is called.
  SetPropParentsEnabled(_defaultParentsEnabledState);
  SetSurfaceCollidersEnabled(_defaultRaycastTargetsEnabled);
}

void SurfaceDisablerComponent::SetPropParentsEnabled(bool state) {
  for (Ref<PropParent> surface : _propParents) surface->GetOwner()->SetActive(state);
  _arePropParentsEnabled = state;
}

void SurfaceDisablerComponent::SetSurfaceCollidersEnabled(bool state) {
  for (Ref<RaycastTarget> target : _raycastTargets) target->GetCollider()->SetEnabled(state);
  _areSurfaceCollidersEnabled = state;
}

REGISTER(SurfaceDisablerComponent, &SurfaceDisablerComponent::SetPropParentsEnabled,
         &SurfaceDisablerComponent::SetSurfaceCollidersEnabled)

}  // namespace Corvane::World
