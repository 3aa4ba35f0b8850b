#pragma once

#include "game/managers/saving/IPresentationMigrationUtils.h"

namespace Corvane::World {

/// Looks into the templates of props for the migration, which knows no tags.
class PresentationMigrationUtils : public IPresentationMigrationUtils {
 public:
  /// Absent for a template without such a tag.
  Text GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const override;
};

}  // namespace Corvane::World
