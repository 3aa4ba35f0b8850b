#include "engine/core/Log.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"

namespace Corvane::World {

/// Brings back the pets that were taken out of play. They leave the session's list at the next save that finds them.
class PetRespawningComponent : public PropTag {
  // A pet that the catalog has lost is reported, and keeps neither the others away nor the place shut.
  void OnPropLoaded() override {
    for (const Text& id : GetGameplaySession()->GetPetsThatNeedRespawning()) Barrier([&] { Respawn(id); });
  }

  void Respawn(const Text& id) {
    const Ref<PropCatalogEntry> entry = CatalogIndex::Instance()->GetPropCatalog()->GetEntry(id);
    const Ref<PropComponent> pet = GetPropLifeTimeUtils()->Spawn(entry, true);
    pet->GetTransform()->SetPosition(_petRespawnLocator->GetPosition());
    pet->GetGravityComponent()->FallToSurfaceFromPoint(false);
  }

  Ref<Transform> _petRespawnLocator;

  FIELDS(PropTag, _petRespawnLocator)
};

REGISTER(PetRespawningComponent)

}  // namespace Corvane::World
