#pragma once

#include "game/media/effects/AttachedVfx.h"

namespace Corvane::World {

/// The copies of one effect. The idle ones lie at the root of the scene, and may end with it.
class AttachedVfxPool {
 public:
  AttachedVfxPool(Ref<SceneObject> prefab, int size) : _prefab(prefab), _size(size) {}

  Ref<SceneObject> GetPrefab() const { return _prefab; }
  int GetCountAll() const { return _countActive + _idle.Count(); }
  int GetCountActive() const { return _countActive; }

  Ref<AttachedVfx> Get();
  /// One for which there is no room is destroyed. Throws InvalidOperationError for one that is idle already.
  void Release(Ref<AttachedVfx> effect);

 private:
  Ref<AttachedVfx> Create() const;

  Ref<SceneObject> _prefab;
  int _size;
  int _countActive = 0;
  List<Ref<AttachedVfx>> _idle;
};

/// One pool for each template. All operations throw ArgumentNullError for none.
class AttachedVfxPools {
 public:
  static Shared<AttachedVfxPools> Instance();
  /// Begins anew, without pools.
  static void Initialize() { _instance = MakeShared<AttachedVfxPools>(); }

  Shared<AttachedVfxPool> TryGetPool(Ref<SceneObject> prefab) const;
  /// Throws ArgumentError for a template that has one.
  Shared<AttachedVfxPool> AddPool(Ref<SceneObject> prefab, int poolSize, bool prewarm);
  /// A new one keeps one idle effect.
  Shared<AttachedVfxPool> GetOrAddPool(Ref<SceneObject> prefab);
  void PrewarmPool(Shared<AttachedVfxPool> pool, int poolSize);

  /// Wraps a bare particle system or director. Throws ArgumentError where there is neither.
  static Ref<AttachedVfx> GetOrAddAttachedVfx(Ref<SceneObject> prefabInstance);

 private:
  static inline Shared<AttachedVfxPools> _instance;

  std::vector<Shared<AttachedVfxPool>> _pools;
  List<Ref<AttachedVfx>> _prewarmBuffer;
};

}  // namespace Corvane::World
