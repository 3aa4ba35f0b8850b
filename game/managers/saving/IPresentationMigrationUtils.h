#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class SceneObject;
}

namespace Corvane::World {

/// What the migration of a saved world needs to know of a prop's template.
class IPresentationMigrationUtils {
 public:
  virtual ~IPresentationMigrationUtils() = default;

  virtual Text GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const = 0;
};

}  // namespace Corvane::World
