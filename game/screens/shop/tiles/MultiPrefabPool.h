#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/scene/Template.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Keeps copies of several templates ready, each under a name. They rest switched off below one parent.
template <class T>
class MultiPrefabPool : public SharedObject {
 public:
  MultiPrefabPool(Ref<Transform> poolParent, int defaultAndMaxCapacity)
      : _capacity(defaultAndMaxCapacity), _poolParent(poolParent) {}

  /// It is filled at once.
  void AddPool(const std::string& prefabType, Ref<T> prefab) {
    const Pool pool{prefab, {}};
    if (!_poolsByPrefabName.TryAdd(prefabType, pool))
      throw InvalidOperationError("Pool with given prefab type already exists!");
    for (int i = 0; i < _capacity; ++i) pool.Resting.Add(MakeCopy(prefab));
  }

  /// It comes switched off.
  Ref<T> Get(const std::string& prefabType) {
    const std::optional<Pool> pool = _poolsByPrefabName.TryGet(prefabType);
    if (!pool) throw KeyNotFoundError("Can't get prefab without initialized pool!");
    if (pool->Resting.IsEmpty()) return MakeCopy(pool->Prefab);

    const Ref<T> instance = pool->Resting.Last();
    pool->Resting.RemoveAt(pool->Resting.Count() - 1);
    return instance;
  }

  /// What a full pool has no room for is destroyed.
  void Release(const std::string& prefabType, Ref<T> instance) {
    const std::optional<Pool> pool = _poolsByPrefabName.TryGet(prefabType);
    if (!pool) throw KeyNotFoundError("Pool with the given prefab was not found!");
    if (pool->Resting.Contains(instance)) throw InvalidOperationError("The object is in its pool already.");

    instance->GetOwner()->SetActive(false);
    if (pool->Resting.Count() >= _capacity) return Destroy(instance->GetOwner());

    instance->GetTransform()->SetParent(_poolParent, Keep::LocalValues);
    pool->Resting.Add(instance);
  }

  /// Destroys those that rest. The pools stay usable, and may be disposed again.
  void Dispose() {
    for (const auto& [name, pool] : _poolsByPrefabName) {
      for (const Ref<T> instance : pool.Resting) {
        if (instance) Destroy(instance->GetOwner());
      }
      pool.Resting.Clear();
    }
  }

 private:
  struct Pool {
    Ref<T> Prefab;
    List<Ref<T>> Resting;
  };

  Ref<T> MakeCopy(Ref<T> prefab) const {
    const Ref<T> instance = InstantiateAsleep(prefab, _poolParent);
    instance->GetOwner()->SetActive(false);
    instance->GetOwner()->Wake();
    return instance;
  }

  int _capacity;
  Ref<Transform> _poolParent;
  OrderedMap<std::string, Pool> _poolsByPrefabName;
};

}  // namespace Corvane::World
