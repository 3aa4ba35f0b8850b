#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

class PropSpawnerPoolConfig;

/// Limits how many props of one origin lie about: one too many, and the oldest goes that no finger holds. Props join
/// and leave it by their spawn source. Those that are wrapped up don't count.
class PropSpawnerPool : public SharedObject {
 public:
  PropSpawnerPool(Shared<PropLifeTimeUtils> propLifeTimeUtils, const PropSpawnerPoolConfig& config);

  void AddToSpawnPool(Ref<PropComponent> prop);
  void RemoveFromSpawnPool(Ref<PropComponent> prop);

 private:
  static bool MayLeave(Ref<PropComponent> prop);
  void Evict(Ref<PropComponent> prop);
  void EvictWithVfx(Ref<PropComponent> prop);

  Shared<PropLifeTimeUtils> _propLifeTimeUtils;
  int _maxSpawnedProps;
  VfxPrefabIdentifier _despawnVfx;
  List<Ref<PropComponent>> _spawnedProps;  // the oldest first
};

}  // namespace Corvane::World
