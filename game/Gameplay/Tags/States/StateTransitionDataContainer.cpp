/*
 * Registers StateTransitionDataContainer and StringDataContainer, and does nothing else.
 */
#include "game/Gameplay/Tags/States/StateTransitionDataContainer.h"

namespace Corvane::World {

REGISTER(StateTransitionDataContainer)
REGISTER(StringDataContainer)

}  // namespace Corvane::World
