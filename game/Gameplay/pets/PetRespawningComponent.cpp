#include "engine/core/Log.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"

namespace Corvane::World {

/// Brings back what was taken out of play: pets, for one.
class PetRespawningComponent : public PropTag {
  // A prop that the catalog has lost is reported and goes on waiting. It keeps neither the others away nor the place
  // shut.
  void OnPropLoaded() override {
    for (const auto holder : Current::UserData()->PropsThatNeedRespawning) Barrier([&] { Respawn(holder); });
  }

  void Respawn(const Shared<SavedPropHolder>& holder) {
    const Ref<PropComponent> prop = GetPropLifeTimeUtils()->LoadProp(holder);
    _respawned.Add(holder);
    prop->GetTransform()->SetPosition(_petRespawnLocator->GetPosition());
    prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
  }

  /// From now on they are in the place's own record.
  void OnSave(Shared<SavedProp>) override {
    for (const auto& holder : _respawned) Current::UserData()->PropsThatNeedRespawning.Remove(holder);
    _respawned.Clear();
  }

  Ref<Transform> _petRespawnLocator;

  List<Shared<SavedPropHolder>> _respawned;

  FIELDS(PropTag, _petRespawnLocator)
};

REGISTER(PetRespawningComponent)

}  // namespace Corvane::World
