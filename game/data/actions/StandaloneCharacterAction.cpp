#include "game/data/actions/StandaloneCharacterAction.h"

namespace Corvane::World {

REGISTER(StandaloneCharacterAction)
REGISTER(LoopingStandaloneCharacterAction)
REGISTER(CharacterStandaloneActionsConfig)

}  // namespace Corvane::World
