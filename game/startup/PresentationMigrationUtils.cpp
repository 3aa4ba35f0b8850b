/*
 * Answers questions about props and maps by reading the components of their templates, without
 * making an instance.
 */
#include "game/startup/PresentationMigrationUtils.h"

#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

Text PresentationMigrationUtils::GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const {
  // Inactive children count as well, since a template may hold its parts switched off.
  const auto holder = propTemplate->GetComponentInChildren<MudMachineVFXHolder>(Inactive::Include);
  return holder ? Text(holder->GetTagId()) : nullptr;
}

Text PresentationMigrationUtils::GetColorVariation(Ref<SceneObject> propTemplate) const {
  // Looks at the template's root alone, not at its children.
  const auto color = propTemplate->GetComponent<PropColorComponent>();
  return color ? Text(color->GetColorVariation().ToString()) : nullptr;
}

bool PresentationMigrationUtils::IsInPartToLock(Ref<SceneObject> mapTemplate, const Text& surfaceTagId,
                                                float localX) const {
  // Turns a position on a surface into one on the map: 2 on a surface at 10 becomes 12. Without a
  // surface of that tag, localX is used as it is.
  float x = localX;
  for (const Ref<PropParent> surface : mapTemplate->GetComponentsInChildren<PropParent>(Inactive::Include)) {
    if (surface->GetTagId() == surfaceTagId) x += surface->GetTransform()->GetPosition().x;
  }
  return mapTemplate->RequireComponent<MapComponent>()->IsPositionXInPartToLock(x);
}

}  // namespace Corvane::World
