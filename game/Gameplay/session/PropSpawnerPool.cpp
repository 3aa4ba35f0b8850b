#include "game/Gameplay/session/PropSpawnerPool.h"

#include "engine/scene/Template.h"
#include "game/Gameplay/props/CanBeHadAgain.h"
#include "game/Gameplay/props/DespawnTags.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/config/GameplayConfig.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

// At least one: a prop joins before its tags are bound, and must not evict itself then.
PropSpawnerPool::PropSpawnerPool(Shared<PropLifeTimeUtils> propLifeTimeUtils, const PropSpawnerPoolConfig& config)
    : _propLifeTimeUtils(propLifeTimeUtils),
      _maxSpawnedProps(std::max(config.GetMaxSpawnedProps(), 1)),
      _despawnVfx(config.GetDespawnVfx()) {}

void PropSpawnerPool::AddToSpawnPool(Ref<PropComponent> prop) {
  _spawnedProps.Add(prop);
  if (_spawnedProps.Count() <= _maxSpawnedProps) return;

  _spawnedProps.RemoveAll([](Ref<PropComponent> each) { return !each || each->IsDespawning(); });
  int excess = _spawnedProps.Count() - _maxSpawnedProps;
  for (Ref<PropComponent> each : _spawnedProps) excess -= IsWrappedUp(each) ? 1 : 0;
  for (Ref<PropComponent> oldest : _spawnedProps.Clone()) {
    if (excess <= 0) break;
    if (oldest == prop || !MayLeave(oldest)) continue;
    _spawnedProps.Remove(oldest);
    --excess;
    Evict(oldest);
  }
}

/// What a finger holds has its turn when the next one comes, and what is wrapped up when it is out.
bool PropSpawnerPool::MayLeave(Ref<PropComponent> prop) {
  const Ref<MovableComponent> movable = prop->GetMovableComponent();
  return !(movable && movable->IsDragActive()) && !IsWrappedUp(prop);
}

void PropSpawnerPool::RemoveFromSpawnPool(Ref<PropComponent> prop) { _spawnedProps.Remove(prop); }

void PropSpawnerPool::Evict(Ref<PropComponent> prop) {
  if (prop->GetParentSurface()) BringOutWhatItKeeps(prop);
  if (const Ref<DespawnSignalHandler> handler = prop->GetTag<DespawnSignalHandler>()) {
    handler->StartDespawn();
  } else if (_despawnVfx.GetValid()) {
    EvictWithVfx(prop);
  } else {
    _propLifeTimeUtils->Despawn(prop, true, true);
  }
}

void PropSpawnerPool::EvictWithVfx(Ref<PropComponent> prop) {
  const Ref<SceneObject> effect = Instantiate(VfxLibraryManager::Instance()->GetPrefab(_despawnVfx));
  const Ref<TimelineDirector> director = effect->RequireComponent<TimelineDirector>();
  PropLifeTimeUtils::DropChildren(prop);
  prop->PlayVfx(director);
  _propLifeTimeUtils->DespawnWhenVfxCompleted(prop, director);
}

}  // namespace Corvane::World
