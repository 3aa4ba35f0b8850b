#include "game/places/hero-headquarters/InterSceneTransportedPropComponent.h"

#include "game/Gameplay/doors/DoorSceneTransporterComponent.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void InterSceneTransportedPropComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(
      GetGameEventBus()->OnMapInitCompleted.Add(this, &InterSceneTransportedPropComponent::OnMapInitCompleted));
  UntilDespawn(
      GetGameEventBus()->OnBeforeGamePlayStateExitSave.Add(this, &InterSceneTransportedPropComponent::OnBeforeSave));
}

bool InterSceneTransportedPropComponent::IsChildOf(const std::string& tagId) const {
  return GetProp()->GetParentSurface()->GetTagId() == tagId;
}

Ref<PropParent> InterSceneTransportedPropComponent::FindTargetPropParent() const {
  for (Ref<PropParent> surface : GetGameplaySession()->GetMap()->GetProp()->GetTags().GetPropParents()) {
    const std::string& id = surface->GetTagId();
    if (id == _originParentTagId || id == _destinationParentTagId) return surface;
  }
  return nullptr;
}

bool InterSceneTransportedPropComponent::IsInHandThatKeepsIt(Ref<PropParent> way) const {
  const Ref<PropComponent> holder = GetProp()->GetParentProp();
  return holder->GetCharacterPropComponent() &&
         (holder->GetParentSurface() == way || holder->IsPropInCharacterTrayRecursive());
}

void InterSceneTransportedPropComponent::OnMapInitCompleted() {
  if (IsChildOf(_originParentTagId) || IsChildOf(_destinationParentTagId)) return;
  const Ref<PropParent> home = FindTargetPropParent();
  // A hand keeps what it has brought along.
  if (!home || GetProp()->GetParentProp()->GetCharacterPropComponent()) return;
  // It takes the place of one that was left here, as after a restart.
  for (Ref<PropComponent> other : home->GetChildren().Backwards()) {
    if (other->HasTag<InterSceneTransportedPropComponent>()) GetPropLifeTimeUtils()->Despawn(other);
  }
  home->ForceAddChild(GetProp(), home->GetTransform()->GetPosition(), /*animate=*/false);
}

void InterSceneTransportedPropComponent::OnBeforeSave() {
  if (!FindTargetPropParent()) return;
  const Ref<PropComponent> map = GetGameplaySession()->GetMap()->GetProp();
  const auto door = map->GetTag<DoorSceneTransporterComponent>();
  const auto transporter = map->GetTag<InterSceneTransporterComponent>();
  if (door && transporter && door->DidDestinationLoadingStart()) {
    const Ref<PropParent> way = transporter->GetTransporterParent();
    if (!IsInHandThatKeepsIt(way)) way->ForceAddChild(GetProp(), {}, /*animate=*/false);
  } else if (_destroyOnExitFromDestination && IsChildOf(_destinationParentTagId)) {
    GetProp()->SetSaveEnabled(false);
  }
}

REGISTER(InterSceneTransportedPropComponent)

}  // namespace Corvane::World
