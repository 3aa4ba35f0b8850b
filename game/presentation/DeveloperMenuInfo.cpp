/*
 * Registers the component whose static flag follows its being enabled.
 */
#include "game/presentation/DeveloperMenuInfo.h"

namespace Corvane::World {

REGISTER(DeveloperMenuInfo)

}  // namespace Corvane::World
