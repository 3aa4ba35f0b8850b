#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Makes a prop when content tells it to, and puts it on a surface.
class SpawnerComponent : public PropTag {
 public:
  /// What a plain Spawn makes: with `SpawnParameter`, nothing.
  MEMBER_ENUM(Mode, SpawnParameter, SpawnSpecificProp, SpawnRandomPropFromList);

  void Spawn();
  /// Always animated.
  void Spawn(Ref<SceneObject> prefab);
  /// Without a surface it goes beside this tag, onto what the spawner's own prop rests on.
  Ref<PropComponent> SpawnOn(Ref<PropComponent> prefab, Ref<PropParent> parentSurface, bool animated);
  void SetSpawnItem(Ref<PropComponent> prefab) { _propToSpawn = prefab; }
  Ref<PropParent> GetSpawnSurface() const;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  bool _dontSetSpawnSource = false;  // then no pool sends its props away before they are taken off the target surface
  Mode _mode = Mode::SpawnParameter;
  Ref<PropComponent> _propToSpawn;
  List<Ref<PropComponent>> _spawnableProps;
  bool _spawnOnGroundSurface = false;
  Ref<PropParent> _targetSurface;
  Vector2 _baseOffset;  // from its place to where it appears
  bool _useRandomPositionOffset = false;
  Vector2 _randomRange;  // to each side
  AuthoredEvent<Ref<PropComponent>> _onPropSpawned;
  bool _animated = true;
  bool _fallDown = false;  // onto whatever is below where it appears

  FIELDS(PropTag, _dontSetSpawnSource, _mode, _propToSpawn, _spawnableProps, _spawnOnGroundSurface, _targetSurface,
         _baseOffset, _useRandomPositionOffset, _randomRange, _onPropSpawned, _animated, _fallDown)
};

class PropWithWeight : public Record {
 public:
  Ref<PropCatalogEntry> _prop;
  int _weight = 0;

  FIELDS(Record, _prop, _weight)
};

/// Lets one of several props fall out, some more often than others.
class RandomSpawnerComponent : public PropTag {
 public:
  void SpawnRandomProp();
  /// The first when all weights are 0.
  Ref<PropCatalogEntry> GetRandomProp() const;
  void SpawnProp(Ref<PropCatalogEntry> entry);

 private:
  Ref<Transform> _spawnLocation;
  List<PropWithWeight> _propsWithWeights;

  FIELDS(PropTag, _spawnLocation, _propsWithWeights)
};

}  // namespace Corvane::World
