/*
 * Answers questions about templates by reading the components on them, without making an instance.
 * Each method searches the template it is given and keeps nothing between calls.
 */
#include "game/shell/startup/PresentationMigrationUtils.h"

#include "game/Gameplay/characters/mud/MudMachineVFXHolder.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

// Inactive children are searched too. Without a holder the result is a null Text, not an empty
// one.
Text PresentationMigrationUtils::GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const {
  const auto holder = propTemplate->GetComponentInChildren<MudMachineVFXHolder>(Inactive::Include);
  return holder ? Text(holder->GetTagId()) : nullptr;
}

OrderedMap<std::string, Shared<SavedPropColorTag>> PresentationMigrationUtils::GetPropColors(
    Ref<SceneObject> propTemplate) const {
  // Only the template's own object is asked, not its children, so the map has one entry at most,
  // under the component's tag id.
  const auto color = propTemplate->GetComponent<PropColorComponent>();
  if (!color) return {};
  const ColorPair pair = color->GetColorPair();
  return {{color->GetTagId(), MakeShared<SavedPropColorTag>(pair.GetPrimaryColor(), pair.GetSecondaryColor(),
                                                            color->GetColorVariation().ToString())}};
}

bool PresentationMigrationUtils::IsInPartToLock(Ref<SceneObject> mapTemplate, const Text& surfaceTagId,
                                                float localX) const {
  // Turns a place on a surface into a place on the map: localX 2 on a surface at x 10 gives 12. If
  // no surface has the tag, localX is used unchanged.
  float x = localX;
  for (const Ref<PropParent> surface : mapTemplate->GetComponentsInChildren<PropParent>(Inactive::Include)) {
    if (surface->GetTagId() == surfaceTagId) x += surface->GetTransform()->GetPosition().x;
  }
  return mapTemplate->RequireComponent<MapComponent>()->IsPositionXInPartToLock(x);
}

}  // namespace Corvane::World
