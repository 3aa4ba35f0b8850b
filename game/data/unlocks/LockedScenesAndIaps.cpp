/*
 * Registers the lists of content that is held back, and the configuration around them.
 */
#include "game/data/unlocks/LockedScenesAndIaps.h"

namespace Corvane::World {

REGISTER(LockedScenesAndIaps)
REGISTER(GradualReleaseLockedContentConfiguration)

}  // namespace Corvane::World
