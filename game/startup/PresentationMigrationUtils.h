#pragma once

#include "game/managers/saving/IPresentationMigrationUtils.h"

namespace Corvane::World {

/// Looks into the templates of props for the managers, which know no tags.
class PresentationMigrationUtils : public IPresentationMigrationUtils {
 public:
  /// Absent for a template without such a tag.
  Text GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const override;
  Text GetColorVariation(Ref<SceneObject> propTemplate) const override;
  bool IsInPartToLock(Ref<SceneObject> mapTemplate, const Text& surfaceTagId, float localX) const override;
};

}  // namespace Corvane::World
