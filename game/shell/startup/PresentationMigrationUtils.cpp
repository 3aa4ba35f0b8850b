#include "game/shell/startup/PresentationMigrationUtils.h"

#include "game/Gameplay/characters/mud/MudMachineVFXHolder.h"

namespace Corvane::World {

Text PresentationMigrationUtils::GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const {
  const auto holder = propTemplate->GetComponentInChildren<MudMachineVFXHolder>(Inactive::Include);
  return holder ? Text(holder->GetTagId()) : nullptr;
}

}  // namespace Corvane::World
