#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

ENUM(SpawnReason, SpawnOnStart, TimedSpawn);

/// Offers its props in turn: one at the start, and then one each time that content has enabled it and the interval has
/// passed. What is on offer disables the tag, takes no drops and isn't saved; it becomes a prop like any other when it
/// is taken.
class TimedSpawnerComponent : public PropTag {
 public:
  /// False in the builder, if it rests there.
  bool TrySpawn(bool animate, SpawnReason reason);

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Started() override { TrySpawn(false, SpawnReason::SpawnOnStart); }
  void Update() override;

 private:
  bool IsResting() const;
  void HandleParentChanged(Ref<PropComponent> prop, Ref<PropParent> oldSurface, Ref<PropParent> newSurface);

  List<Ref<PropComponent>> _propsToSpawn;
  Ref<PropParent> _targetSurface;
  Vector3 _offset;                               // from this tag
  float _spawnInterval = 1;                      // seconds
  bool _blockSavingOnlyOnTargetSurface = false;  // else nothing that rests on its prop is saved
  AuthoredEvent<Ref<PropComponent>> _onPropSpawned;
  AuthoredEvent<Ref<PropComponent>, SpawnReason> _onPropSpawnedWithReason;
  bool _disableInBuilderMode = false;

  float _timeSinceLastSpawn = 0;
  int _currentIndex = 0;

  FIELDS(PropTag, _propsToSpawn, _targetSurface, _offset, _spawnInterval, _blockSavingOnlyOnTargetSurface,
         _onPropSpawned, _onPropSpawnedWithReason, _disableInBuilderMode)
};

}  // namespace Corvane::World
