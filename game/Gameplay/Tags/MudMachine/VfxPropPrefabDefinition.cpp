/*
 * Registers the base definition of prop effects and its two narrower forms.
 */
#include "game/Gameplay/Tags/MudMachine/VfxPropPrefabDefinition.h"

#include "game/data/props/Identifier.h"

namespace Corvane::World {

REGISTER(VfxPropPrefabDefinition)
REGISTER(PropLevelVfxPrefabDefinition)
REGISTER(SubPropLevelVfxPrefabDefinition)

}  // namespace Corvane::World
