#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

// Spawners that stock a place at each visit.

namespace Corvane::World {

class SnapContainer;
class SnapPoint;

/// Scatters the points of a container anew at each visit, and fills the empty ones: apples on a tree.
class SpawnPropOnRandomLocationsComponent : public PropTag {
 public:
  /// Each point gets another of the locations. Throws when they are too few.
  void RandomiseSpawnPointPositions();
  void SpawnContent(bool animate);
  /// One an interval, the first in the next frame.
  void SpawnSequentially(bool animate);

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void OnDespawn() override { _spawnTimer.Stop(); }
  void Update() override;

 private:
  List<Ref<SnapPoint>> FindPointsToFill() const;
  void Fill(Ref<SnapPoint> point, bool animate) const;

  Ref<SnapContainer> _spawnToSurface;
  bool _spawnAtStart = false;
  List<Ref<Transform>> _possibleLocations;
  int _maxSpawnCount = -1;  // at a time; negative for any number
  Ref<PropCatalogEntry> _spawnProp;
  float _spawnInterval = 0;  // seconds

  SimpleTimer _spawnTimer;

  FIELDS(PropTag, _spawnToSurface, _spawnAtStart, _possibleLocations, _maxSpawnCount, _spawnProp, _spawnInterval)
};

/// Has the next item of its list waiting at each visit, once the last one was taken: a letter box.
class OneTimePerSessionPropSpawner : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  bool _spawnFirstItemOnlyOnFirstSceneEnter = false;
  Ref<SnapPoint> _snapPoint;
  List<Ref<PropCatalogEntry>> _availableItems;

  bool _didAlreadySpawnFirstSceneEnterItem = false;
  int _lastSpawnedItemIndex = -1;

  FIELDS(PropTag, _spawnFirstItemOnlyOnFirstSceneEnter, _snapPoint, _availableItems)
};

}  // namespace Corvane::World
