#include "engine/math/Random.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/spawners/SpawnerComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropLabels.h"

namespace Corvane::World {

/// On a map's prop: sees to it that there is always some litter to pick up.
class TrashBehaviour : public PropTag {
  void OnPropLoaded() override {
    UntilDespawn(GetGameEventBus()->OnWillDestroyProp.Add(this, &TrashBehaviour::OnWillDestroyProp));
    for (Ref<PropComponent> child : GetProp()->GetChildren()) {
      if (child->HasLabel(PropLabel::Trash)) _spawnedTrashProps.Add(child);
    }
    TrySpawnTrash(_minAmountOfTrashOnLoad);
  }

  void OnWillDestroyProp(Ref<PropComponent> prop, Ref<PropComponent>) {
    if (!IsEnabled()) return;
    // Litter may also have left in a parcel or a pocket.
    _spawnedTrashProps.RemoveAll([&](Ref<PropComponent> litter) { return !litter || litter == prop; });
    if (_spawnedTrashProps.Count() < _minAmountOfTrashOnDespawn || Random::Value() <= _chanceToSpawnTrash) {
      TrySpawnTrash(1);
    }
  }

  /// The amount is how much is to lie about in all, not how much more.
  void TrySpawnTrash(int amountToSpawn) {
    List<Ref<SpawnerComponent>> freeSpots;
    for (Ref<SpawnerComponent> spot : _spawners) {
      if (spot->GetSpawnSurface()->GetChildren().IsEmpty()) freeSpots.Add(spot);
    }

    for (int missing = std::min(freeSpots.Count(), amountToSpawn - _spawnedTrashProps.Count()); missing > 0;
         --missing) {
      const Ref<SpawnerComponent> spot = freeSpots[Random::Below(freeSpots.Count())];
      freeSpots.Remove(spot);
      spot->Spawn();
      _spawnedTrashProps.Add(spot->GetSpawnSurface()->GetChildren().First());
    }
  }

  List<Ref<SpawnerComponent>> _spawners;  // each with a surface of its own
  float _chanceToSpawnTrash = 0.5f;
  int _minAmountOfTrashOnLoad = 3;
  int _minAmountOfTrashOnDespawn = 1;

  List<Ref<PropComponent>> _spawnedTrashProps;

  FIELDS(PropTag, _spawners, _chanceToSpawnTrash, _minAmountOfTrashOnLoad, _minAmountOfTrashOnDespawn)
};

REGISTER(TrashBehaviour)

}  // namespace Corvane::World
