#pragma once

#include <unordered_map>
#include <vector>

#include "engine/graphics/Material.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A copy of a material, lent by the pool.
struct MaterialHandle {
  Ref<Material> Asset;  // what it is a copy of
  Ref<Material> Instance;

  bool IsValid() const { return Instance.IsSet(); }
};

/// Lends copies of materials to painted surfaces, and keeps those that come back for the next one.
class MaterialPoolManager : public SharedObject {
 public:
  /// That of the present session: it lasts as long as any surface holds it.
  static Shared<MaterialPoolManager> Get();

  ~MaterialPoolManager();

  /// A used copy has the values that it was last given.
  MaterialHandle GetInstance(Ref<Material> asset);
  void ReturnInstance(const MaterialHandle& handle);

 private:
  std::unordered_map<Ref<Material>, std::vector<Ref<Material>>> _availableInstances;  // by what they are copies of
};

}  // namespace Corvane::World
