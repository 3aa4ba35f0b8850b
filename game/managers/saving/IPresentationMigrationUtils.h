#pragma once

#include "game/data/saved/SavedPropTags.h"

namespace Engine {
class SceneObject;
}

namespace Corvane::World {

/// What those who change a saved world need to know of a prop's template.
class IPresentationMigrationUtils {
 public:
  virtual ~IPresentationMigrationUtils() = default;

  virtual Text GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const = 0;
  /// As a new prop saves them, by tag id.
  virtual OrderedMap<std::string, Shared<SavedPropColorTag>> GetPropColors(Ref<SceneObject> propTemplate) const = 0;
  /// Whether that place on a surface of a map is shut while the map is locked.
  virtual bool IsInPartToLock(Ref<SceneObject> mapTemplate, const Text& surfaceTagId, float localX) const = 0;
};

}  // namespace Corvane::World
