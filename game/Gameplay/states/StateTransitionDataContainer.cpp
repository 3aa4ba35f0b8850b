#include "game/Gameplay/states/StateTransitionDataContainer.h"

namespace Corvane::World {

REGISTER(StateTransitionDataContainer)
REGISTER(StringDataContainer)

}  // namespace Corvane::World
