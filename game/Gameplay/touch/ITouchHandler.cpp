/*
 * Registers the component that passes touches on, which overrides no handler itself.
 */
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

REGISTER(PropagateTouchEvent)

}  // namespace Corvane::World
