#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

class PropSpawnerPoolConfig;

/// Limits how many props of one origin lie about: one too many, and the oldest goes, on the ground before what was put
/// away. Props join and leave it by their spawn source. Those that are held, worn or wrapped up don't count.
class PropSpawnerPool : public SharedObject {
 public:
  PropSpawnerPool(Shared<PropLifeTimeUtils> propLifeTimeUtils, const PropSpawnerPoolConfig& config);

  void AddToSpawnPool(Ref<PropComponent> prop);
  void RemoveFromSpawnPool(Ref<PropComponent> prop);

 private:
  static constexpr int InPlay = 10;  // so many of the newest stay while there are older ones

  void Evict(Ref<PropComponent> prop);
  void EvictWithVfx(Ref<PropComponent> prop);

  Shared<PropLifeTimeUtils> _propLifeTimeUtils;
  int _maxSpawnedProps;
  VfxPrefabIdentifier _despawnVfx;
  List<Ref<PropComponent>> _spawnedProps;  // the oldest first
};

}  // namespace Corvane::World
