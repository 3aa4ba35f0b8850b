/*
 * Registers the effect settings of options, both general and for movement.
 */
#include "game/data/customization/CharacterOptionVFXConfig.h"

namespace Corvane::World {

REGISTER(CharacterOptionVFXConfig)
REGISTER(PropMoveCharacterOptionVFXConfig)

}  // namespace Corvane::World
