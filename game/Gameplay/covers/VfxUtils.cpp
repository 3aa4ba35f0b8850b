/*
 * Walks an entry's forms in order and hands back the prefab and holder of the first that applies
 * to the prop.
 */
#include "game/Gameplay/covers/VfxUtils.h"

#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/covers/VfxPropPrefabDefinition.h"

namespace Corvane::World {

AssetReference VfxUtils::GetPrefabReferenceForEntry(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop) {
  Ref<MudMachineVFXHolder> holder;
  AssetReference prefabReference;
  GetHolderPrefabReferenceForEntry(entry, prop, holder, prefabReference);
  return prefabReference;
}

void VfxUtils::GetHolderPrefabReferenceForEntry(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop,
                                                Ref<MudMachineVFXHolder>& holder, AssetReference& prefabReference) {
  // Cleared first, so a caller's old values don't pass for a find when no form applies.
  holder = nullptr;
  prefabReference = {};
  for (const Shared<VfxPrefabDefinition>& form : entry->GetPrefabs()) {
    const auto definition = form.As<VfxPropPrefabDefinition>();
    if (!definition || !definition->CanApplyTo(prop)) continue;

    holder = definition->GetHolderFromProp(prop);
    prefabReference = definition->GetPrefabReference();
    // Ends the search even if this form gave no holder; a later form that has one isn't tried.
    return;
  }
}

}  // namespace Corvane::World
