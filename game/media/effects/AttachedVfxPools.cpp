/*
 * Keeps copies of effects for reuse, with one pool for each template. Get hands out an idle copy
 * or makes one, and Release takes it back or destroys it when enough lie idle. Active copies are
 * only counted, not listed, so each Get needs its Release, even if the copy has been destroyed
 * meanwhile. The registry of pools makes one when a template is first asked for, and is replaced
 * at the game's reset.
 */
#include "game/media/effects/AttachedVfxPools.h"

#include "engine/core/Frame.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

Ref<AttachedVfx> AttachedVfxPool::Get() {
  std::erase(_idle.Items(), nullptr);
  // If making a copy throws, the active count has not yet been raised and stays right.
  if (_idle.IsEmpty()) _idle.Add(Create());

  const Ref<AttachedVfx> effect = _idle.Last();
  _idle.RemoveAt(_idle.Count() - 1);
  ++_countActive;
  return effect;
}

void AttachedVfxPool::Release(Ref<AttachedVfx> effect) {
  // Must come before the search: a destroyed effect arrives as null, and would match a destroyed
  // idle one and be refused.
  std::erase(_idle.Items(), nullptr);
  if (_idle.Contains(effect)) throw InvalidOperationError("The effect is in its pool already: " + effect->GetName());

  // Lowered for a destroyed effect too, since Get counted it.
  --_countActive;
  if (!effect) return;
  // The size limits the idle copies, not the active ones. With size 1, two active effects can come
  // back: the first is kept and the second destroyed.
  _idle.Count() < _size ? _idle.Add(effect) : Destroy(effect->GetOwner());
}

Ref<AttachedVfx> AttachedVfxPool::Create() const {
  const Ref<SceneObject> copy = Instantiate(_prefab);
  try {
    const Ref<AttachedVfx> effect = AttachedVfxPools::GetOrAddAttachedVfx(copy);
    effect->Initialize();
    return effect;
  } catch (...) {
    // A copy that cannot serve as an effect would otherwise stay behind in the scene.
    Destroy(copy);
    throw;
  }
}

Shared<AttachedVfxPools> AttachedVfxPools::Instance() {
  if (!_instance) Initialize();
  return _instance;
}

Shared<AttachedVfxPool> AttachedVfxPools::TryGetPool(Ref<SceneObject> prefab) const {
  if (!prefab) throw ArgumentNullError("prefab");
  for (const Shared<AttachedVfxPool>& pool : _pools) {
    // A pool whose template is gone never matches, because the one looked for is not null.
    if (pool->GetPrefab() == prefab) return pool;
  }
  return nullptr;
}

Shared<AttachedVfxPool> AttachedVfxPools::AddPool(Ref<SceneObject> prefab, int poolSize, bool prewarm) {
  if (TryGetPool(prefab)) throw ArgumentError("The effect has a pool already: " + prefab->GetName());
  // Templates end with their bundles.
  std::erase_if(_pools, [](const Shared<AttachedVfxPool>& pool) { return !pool->GetPrefab(); });

  const auto pool = MakeShared<AttachedVfxPool>(prefab, poolSize);
  // Filled before it joins the list, so a template that fails here leaves no pool behind.
  if (prewarm) PrewarmPool(pool, poolSize);
  _pools.push_back(pool);
  return pool;
}

Shared<AttachedVfxPool> AttachedVfxPools::GetOrAddPool(Ref<SceneObject> prefab) {
  const Shared<AttachedVfxPool> pool = TryGetPool(prefab);
  return pool ? pool : AddPool(prefab, 1, false);
}

void AttachedVfxPools::PrewarmPool(Shared<AttachedVfxPool> pool, int poolSize) {
  _prewarmBuffer.Clear();
  // All are taken before one is returned. For 3, this makes three copies in an empty pool;
  // returning each at once would hand out the same copy three times.
  for (int i = 0; i < poolSize; ++i) _prewarmBuffer.Add(pool->Get());
  for (const Ref<AttachedVfx>& effect : _prewarmBuffer) pool->Release(effect);
}

Ref<AttachedVfx> AttachedVfxPools::GetOrAddAttachedVfx(Ref<SceneObject> prefabInstance) {
  // A component of the template's own comes first. Where there is none, a particle system is
  // preferred to a director if the object has both.
  if (const auto own = prefabInstance->GetComponent<AttachedVfx>()) return own;
  if (prefabInstance->GetComponent<ParticleSystem>()) return prefabInstance->AddComponent<AttachedParticleVfx>();
  if (prefabInstance->GetComponent<TimelineDirector>()) {
    return prefabInstance->AddComponent<AttachedTimelineDirectorVfx>();
  }
  throw ArgumentError("No AttachedVfx component found on the prefab " + prefabInstance->GetName() +
                      ". Add ParticleSystem or TimelineDirector to the root of the prefab or add your implementation "
                      "of the AttachedVfx script.");
}

ON_RESET(Game, &AttachedVfxPools::Initialize)

}  // namespace Corvane::World
