/*
 * Hands out copies of materials and collects them again by asset, cloning only when no returned
 * copy is waiting.
 */
#include "game/places/own-house/MaterialPoolManager.h"

namespace Corvane::World {

Shared<MaterialPoolManager> MaterialPoolManager::Get() {
  // Being weak, this does not keep the pool alive: once the last holder lets go, the next call
  // builds a new one.
  static Weak<MaterialPoolManager> present;
  if (const Shared<MaterialPoolManager> pool = present.Lock()) return pool;

  const auto pool = MakeShared<MaterialPoolManager>();
  present = pool;
  return pool;
}

MaterialPoolManager::~MaterialPoolManager() {
  // Copies still on loan are not in the map, so only returned ones are unloaded.
  for (const auto& [asset, instances] : _availableInstances) {
    for (Ref<Material> instance : instances) {
      if (instance) instance->Unload();
    }
  }
}

MaterialHandle MaterialPoolManager::GetInstance(Ref<Material> asset) {
  std::vector<Ref<Material>>& available = _availableInstances[asset];
  if (available.empty()) return {asset, asset->Clone()};

  const MaterialHandle handle = {asset, available.back()};
  available.pop_back();
  return handle;
}

void MaterialPoolManager::ReturnInstance(const MaterialHandle& handle) {
  if (handle.IsValid()) _availableInstances[handle.Asset].push_back(handle.Instance);
}

}  // namespace Corvane::World
