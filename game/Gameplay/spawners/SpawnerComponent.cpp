/*
 * Makes props on demand and sets them down. Both forms of Spawn end in SpawnOn, which picks a
 * surface, makes the prop, works out its place, attaches it and raises the event last. The
 * weighted spawner further down doesn't go that way: it draws an entry by lot and lets it fall
 * from a fixed location.
 */
#include "game/Gameplay/spawners/SpawnerComponent.h"

#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

// With _dontSetSpawnSource, SpawnOn makes props without a source, and they get one here when they
// leave the target surface. One that leaves because it is despawning is passed over, so that it
// isn't given a source on its way out.
void SpawnerComponent::OnInit(Shared<SavedProp>) {
  if (!_dontSetSpawnSource || !_targetSurface) return;
  UntilDespawn(_targetSurface->OnChildRemoved.Add(this, [](Ref<PropComponent> prop) {
    if (!prop->IsDespawning()) prop->SetSpawnSource(PropSpawnSource::PropSpawner);
  }));
}

void SpawnerComponent::Spawn() {
  if (_mode == Mode::SpawnParameter) return;
  const bool isRandom = _mode == Mode::SpawnRandomPropFromList;
  SpawnOn(isRandom ? CollectionExtensions::RandomElement(_spawnableProps) : _propToSpawn, _targetSurface, _animated);
}

void SpawnerComponent::Spawn(Ref<SceneObject> prefab) {
  SpawnOn(prefab->RequireComponent<PropComponent>(), _targetSurface, /*animated=*/true);
}

Ref<PropComponent> SpawnerComponent::SpawnOn(Ref<PropComponent> prefab, Ref<PropParent> parentSurface, bool animated) {
  // Asked first: a full pool may send the spawner's own prop away.
  const Ref<PropParent> surface = _spawnOnGroundSurface ? GetSpawnSurface()
                                  : parentSurface       ? parentSurface
                                                        : GetProp()->GetParentSurface();
  const PropSpawnSource source = _dontSetSpawnSource ? PropSpawnSource::None : PropSpawnSource::PropSpawner;
  const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(prefab, animated, nullptr, source);

  Vector3 position = GetTransform()->GetPosition();
  if (!_spawnOnGroundSurface) {
    if (parentSurface) position = parentSurface->GetTransform()->GetPosition();
    // Read before the prop is moved below; afterwards the attach point's position would contain
    // the new place as well.
    position += prop->GetAttachPoint()->GetTransform()->GetPosition();
  }
  if (_useRandomPositionOffset) {
    position.x += Random::Range(-_randomRange.x, _randomRange.x);
    position.y += Random::Range(-_randomRange.y, _randomRange.y);
  }

  // The base offset shifts only where the prop appears, not the position that the surface gets.
  // With (0, 2) it starts 2 above the place where it's attached.
  prop->GetTransform()->SetPosition(position + Vector3(_baseOffset, 0));
  surface->ForceAddChild(prop, position, animated);
  if (_fallDown) prop->GetGravityComponent()->FallToSurfaceFromPoint(true);
  _onPropSpawned.Raise(prop);
  return prop;
}

Ref<PropParent> SpawnerComponent::GetSpawnSurface() const {
  return _spawnOnGroundSurface ? GetGameplaySession()->GetGroundSurface() : _targetSurface;
}

void RandomSpawnerComponent::SpawnRandomProp() {
  if (!_propsWithWeights.IsNullOrEmpty()) SpawnProp(GetRandomProp());
}

// Each weight takes up its own stretch of the lots. Weights 1, 3 and 2 make a total of 6: lot 0 is
// the first, 1 to 3 the second, 4 and 5 the third. Lot 4, for one, becomes 3, then 0, which is
// below 2. A weight of 0 is passed over as long as another is positive.
Ref<PropCatalogEntry> RandomSpawnerComponent::GetRandomProp() const {
  int total = 0;
  for (const PropWithWeight& choice : _propsWithWeights) total += choice._weight;

  int lot = Random::Below(total);
  for (const PropWithWeight& choice : _propsWithWeights) {
    if (lot < choice._weight) return choice._prop;
    lot -= choice._weight;
  }
  // Needs a list with something in it, which SpawnRandomProp checks before it draws.
  return _propsWithWeights.First()._prop;
}

void RandomSpawnerComponent::SpawnProp(Ref<PropCatalogEntry> entry) {
  const Vector3 position = _spawnLocation->GetPosition();
  const auto prop = GetPropLifeTimeUtils()->Spawn(entry, /*animated=*/true, nullptr, PropSpawnSource::PropSpawner);
  prop->GetTransform()->SetPosition(position);
  prop->GetGravityComponent()->FallToSurfaceFromPoint(true);
}

REGISTER(SpawnerComponent, static_cast<void (SpawnerComponent::*)()>(&SpawnerComponent::Spawn),
         static_cast<void (SpawnerComponent::*)(Ref<SceneObject>)>(&SpawnerComponent::Spawn),
         &SpawnerComponent::SetSpawnItem)
REGISTER(PropWithWeight)
REGISTER(RandomSpawnerComponent, &RandomSpawnerComponent::SpawnRandomProp, &RandomSpawnerComponent::SpawnProp)

}  // namespace Corvane::World
