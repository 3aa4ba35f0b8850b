#include "game/Gameplay/session/PropSpawnerPool.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "game/Gameplay/props/CanBeHadAgain.h"
#include "game/Gameplay/props/DespawnTags.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/PropLabels.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

static bool LiesOnGround(Ref<PropComponent> prop) {
  const Ref<PropComponent> parent = prop->GetParentProp();
  return parent && parent->GetMapComponent();
}

/// Not what a finger or somebody holds, or wears, nor what lies in that.
static bool LiesAbout(Ref<PropComponent> prop) {
  const Ref<MovableComponent> movable = prop->GetMovableComponent();
  const Ref<PropComponent> parent = prop->GetParentProp();
  if (!parent || (movable && movable->IsDragActive())) return false;
  const bool isSomebody = parent->GetCharacterCustomizationComponent() || parent->HasLabel(PropLabel::Pet);
  return LiesOnGround(prop) || (!isSomebody && LiesAbout(parent));
}

// At least one: a prop joins before its tags are bound, and must not evict itself then.
PropSpawnerPool::PropSpawnerPool(Shared<PropLifeTimeUtils> propLifeTimeUtils, const PropSpawnerPoolConfig& config)
    : _propLifeTimeUtils(propLifeTimeUtils),
      _maxSpawnedProps(std::max(config.GetMaxSpawnedProps(), 1)),
      _despawnVfx(config.GetDespawnVfx()) {}

void PropSpawnerPool::AddToSpawnPool(Ref<PropComponent> prop) {
  _spawnedProps.Add(prop);
  const bool isNew = prop->HasLoadedChildren();  // what is restored has had its room before
  if (!isNew || _spawnedProps.Count() <= _maxSpawnedProps) return;

  _spawnedProps.RemoveAll([](Ref<PropComponent> each) { return !each || each->IsDespawning(); });
  List<Ref<PropComponent>> leaving = _spawnedProps.Clone();
  leaving.RemoveAll([&](Ref<PropComponent> each) { return each == prop || IsWrappedUp(each) || !LiesAbout(each); });
  // What is on the ground goes before what was put away. But the newest are being played with: once a child has put
  // many away, they would else vanish one by one as they come.
  const int old = std::max(leaving.Count() - InPlay, 0);
  std::stable_partition(leaving.Items().begin(), leaving.Items().begin() + old, &LiesOnGround);
  for (int i = 0, excess = leaving.Count() + 1 - _maxSpawnedProps; i < excess; ++i) {
    _spawnedProps.Remove(leaving[i]);
    Evict(leaving[i]);
  }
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
