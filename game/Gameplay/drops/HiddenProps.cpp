#include "game/Gameplay/drops/HiddenProps.h"

#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/PlaceInSight.h"
#include "game/Gameplay/drops/Sight.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"

namespace Corvane::World {
namespace {

/// Whether a part of something stays where it is, whatever a child does.
bool IsFixed(Ref<Component> part) {
  const Ref<PropComponent> prop = part->GetComponentInParent<PropComponent>();
  return !prop->IsMovableByUser() && !part->GetComponentInParent<StateMachineComponent>();
}

/// As in a bed, whose sleeper was deleted elsewhere, and has let go of it.
bool IsInSomebodysPlace(Ref<PropComponent> prop) {
  const auto place = prop->GetParentSurface().As<SnapPoint>();
  return place && place->GetVisualType() != ParentVisualType::Default && !prop->GetCharacterPropComponent() &&
         !place->Wants(place->GetProp(), prop);
}

bool IsHidden(const Sight& sight, Ref<PropComponent> prop) {
  return prop->GetOwner()->IsActiveInHierarchy() && sight.IsLost(prop);
}

void BringForward(const Sight& sight, Ref<PropComponent> prop) {
  if (prop->GetParentSurface() == prop->GetGameplaySession()->GetGroundSurface() && IsHidden(sight, prop)) {
    const Vector3 foot = prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
    const Vector3 position = prop->GetTransform()->GetPosition();
    prop->GetTransform()->SetPosition(FindPlaceInSight(sight, prop, position + foot) - foot);
  }
  for (const Ref<PropComponent> held : prop->GetChildren().Clone()) {
    // What goes along with a toy, a pet or a person can be had with it.
    const bool isHidden = !prop->IsMovableByUser() && IsHidden(sight, held);
    if (isHidden || IsInSomebodysPlace(held)) held->GetGravityComponent()->FallToSurfaceFromPoint(false);
  }
}

}  // namespace

// One that fails must not keep the place shut.
void BringHiddenPropsForward(Ref<PropComponent> map) {
  const Sight sight(map->GetGameplaySession(), &IsFixed);
  for (const Ref<PropComponent> prop : map->GetChildren().Clone()) Barrier([&] { BringForward(sight, prop); });
  map->GetGameplaySession()->RequestSortingOrderUpdate();
}

}  // namespace Corvane::World
