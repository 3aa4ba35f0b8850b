/*
 * Registers the standalone action, its looping and message kinds, and the config of the menu.
 */
#include "game/data/actions/StandaloneCharacterAction.h"

namespace Corvane::World {

REGISTER(StandaloneCharacterAction)
REGISTER(LoopingStandaloneCharacterAction)
REGISTER(MessageBroadcasterCharacterAction)
REGISTER(CharacterStandaloneActionsConfig)

}  // namespace Corvane::World
