#include "game/Gameplay/Tags/Doors/DoorSceneTransporterComponent.h"
#include "game/Gameplay/Tags/Doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// A prop that belongs to two places at once: it has its own surface in each, and goes along through the door between
/// them. Anywhere else it is a prop like any other.
class InterSceneTransportedPropComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(
        GetGameEventBus()->OnMapInitCompleted.Add(this, &InterSceneTransportedPropComponent::OnMapInitCompleted));
    UntilDespawn(
        GetGameEventBus()->OnBeforeGamePlayStateExitSave.Add(this, &InterSceneTransportedPropComponent::OnBeforeSave));
  }

 private:
  bool IsChildOf(const std::string& tagId) const { return GetProp()->GetParentSurface()->GetTagId() == tagId; }

  /// None on every other map.
  Ref<PropParent> FindTargetPropParent() const {
    for (Ref<PropParent> surface : GetGameplaySession()->GetMap()->GetProp()->GetTags().GetPropParents()) {
      const std::string& id = surface->GetTagId();
      if (id == _originParentTagId || id == _destinationParentTagId) return surface;
    }
    return nullptr;
  }

  /// Of somebody who goes the same way, or waits in the tray.
  bool IsInHandThatKeepsIt(Ref<PropParent> way) const {
    const Ref<PropComponent> holder = GetProp()->GetParentProp();
    return holder->GetCharacterPropComponent() &&
           (holder->GetParentSurface() == way || holder->IsPropInCharacterTrayRecursive());
  }

  void OnMapInitCompleted() {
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

  void OnBeforeSave() {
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

  std::string _originParentTagId;  // of its surface in either place
  std::string _destinationParentTagId;
  bool _destroyOnExitFromDestination = false;  // unless it leaves through the door

  FIELDS(PropTag, _originParentTagId, _destinationParentTagId, _destroyOnExitFromDestination)
};

REGISTER(InterSceneTransportedPropComponent)

}  // namespace Corvane::World
