/*
 * Registers BallLaunchCharacterAction, whose methods are all inline in the header.
 */
#include "game/data/actions/BallLaunchCharacterAction.h"

namespace Corvane::World {

REGISTER(BallLaunchCharacterAction)

}  // namespace Corvane::World
