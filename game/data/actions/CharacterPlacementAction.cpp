/*
 * Registers the placement action, its looping, prop release and hopscotch kinds, and the config of
 * a prop's actions.
 */
#include "game/data/actions/CharacterPlacementAction.h"

namespace Corvane::World {

REGISTER(CharacterPlacementAction)
REGISTER(LoopingCharacterPlacementAction)
REGISTER(PropReleaseCharacterAction)
REGISTER(HopscotchCharacterAction)
REGISTER(PropCharacterActionsConfig)

}  // namespace Corvane::World
