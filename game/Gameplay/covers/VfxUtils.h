#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class MudMachineVFXHolder;
class PropComponent;
class VfxCatalogEntry;

/// Which form of an effect a prop gets: the first of the entry's that applies to it. Without one, the reference is
/// empty and the holder none.
namespace VfxUtils {

AssetReference GetPrefabReferenceForEntry(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop);
void GetHolderPrefabReferenceForEntry(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop,
                                      Ref<MudMachineVFXHolder>& holder, AssetReference& prefabReference);

}  // namespace VfxUtils

}  // namespace Corvane::World
