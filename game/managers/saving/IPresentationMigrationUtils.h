#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Engine {
class SceneObject;
}

namespace Corvane::World {

/// What those who change a saved world need to know of a prop's template.
class IPresentationMigrationUtils {
 public:
  virtual ~IPresentationMigrationUtils() = default;

  virtual Text GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const = 0;
  /// Of a new prop, as it is saved. Absent where there is none.
  virtual Text GetColorVariation(Ref<SceneObject> propTemplate) const = 0;
  /// Whether that place on a surface of a map is shut while the map is locked.
  virtual bool IsInPartToLock(Ref<SceneObject> mapTemplate, const Text& surfaceTagId, float localX) const = 0;
};

}  // namespace Corvane::World
