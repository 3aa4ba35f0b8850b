/*
 * Registers DeveloperMenuInfo by its name and holds no other logic.
 */
#include "game/shell/presentation/DeveloperMenuInfo.h"

namespace Corvane::World {

REGISTER(DeveloperMenuInfo)

}  // namespace Corvane::World
