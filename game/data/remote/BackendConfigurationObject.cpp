/*
 * Registers the asset class that carries the authored configuration.
 */
#include "game/data/remote/BackendConfigurationObject.h"

#include "engine/json/Json.h"

namespace Corvane::World {

REGISTER(BackendConfigurationObject)

}  // namespace Corvane::World
