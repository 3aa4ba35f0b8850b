#include "engine/core/Log.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"

namespace Corvane::World {

/// Brings back what was taken out of play, pets for one, side by side as far as there is room.
class PetRespawningComponent : public PropTag {
  // Only then it is known what lies in sight, and what is locked.
  void OnPropLoaded() override {
    UntilDespawn(GetGameEventBus()->OnMapInitCompleted.Add(this, &PetRespawningComponent::RespawnAll));
  }

  // A prop that the catalog has lost is reported and goes on waiting. It keeps neither the others away nor the place
  // shut.
  void RespawnAll() {
    for (const auto holder : Current::UserData()->PropsThatNeedRespawning) Barrier([&] { Respawn(holder); });
  }

  void Respawn(const Shared<SavedPropHolder>& holder) {
    const Ref<PropComponent> prop = GetPropLifeTimeUtils()->LoadProp(holder);
    _respawned.push_back({holder, prop});
    // As from a finger: a garment folds when it leaves that for the floor, and after an error it falls at the next
    // visit.
    GetGameplaySession()->GetMap()->GetDragParent()->ForceAddChildWithoutFalling(prop);
    prop->GetTransform()->SetPosition(_petRespawnLocator->GetPosition());
    prop->GetGravityComponent()->FallToSurfaceFromPoint(false, &FoldedClothingPropSpawnUtils::CanAttachToProp,
                                                        Mover::Game);
  }

  /// From now on they are in the place's own record, or gone by what a child did with them. One that is on no surface
  /// goes on waiting.
  void OnSave(Shared<SavedProp>) override {
    std::erase_if(_respawned, [](const Respawned& each) {
      if (each.Prop && !each.Prop->GetParentSurface()) return false;
      Current::UserData()->PropsThatNeedRespawning.Remove(each.Holder);
      return true;
    });
  }

  struct Respawned {
    Shared<SavedPropHolder> Holder;
    Ref<PropComponent> Prop;
  };

  Ref<Transform> _petRespawnLocator;

  std::vector<Respawned> _respawned;

  FIELDS(PropTag, _petRespawnLocator)
};

REGISTER(PetRespawningComponent)

}  // namespace Corvane::World
