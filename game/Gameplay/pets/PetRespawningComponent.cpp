#include "engine/core/Log.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/FreePlace.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"

namespace Corvane::World {

/// Brings back what was taken out of play, pets for one, side by side as far as there is room.
class PetRespawningComponent : public PropTag {
  // A prop that the catalog has lost is reported and goes on waiting. It keeps neither the others away nor the place
  // shut.
  void OnPropLoaded() override {
    for (const auto holder : Current::UserData()->PropsThatNeedRespawning) Barrier([&] { Respawn(holder); });
  }

  void Respawn(const Shared<SavedPropHolder>& holder) {
    const Ref<PropComponent> prop = GetPropLifeTimeUtils()->LoadProp(holder);
    _respawned.Add(holder);
    Vector3 place = _petRespawnLocator->GetPosition();
    const auto free = FindFreePlace(prop, GetGameplaySession()->GetGroundSurface(), place, _broughtBack, 0.9f);
    if (free) place.x = free->x;
    prop->GetTransform()->SetPosition(place);
    prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
    _broughtBack.Add(prop);
  }

  /// From now on they are in the place's own record.
  void OnSave(Shared<SavedProp>) override {
    for (const auto& holder : _respawned) Current::UserData()->PropsThatNeedRespawning.Remove(holder);
    _respawned.Clear();
  }

  Ref<Transform> _petRespawnLocator;

  List<Shared<SavedPropHolder>> _respawned;
  List<Ref<PropComponent>> _broughtBack;

  FIELDS(PropTag, _petRespawnLocator)
};

REGISTER(PetRespawningComponent)

}  // namespace Corvane::World
