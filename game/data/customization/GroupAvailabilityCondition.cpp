/*
 * Registers the base type of the conditions that gate groups and options.
 */
#include "game/data/customization/GroupAvailabilityCondition.h"

namespace Corvane::World {

REGISTER(GroupAvailabilityCondition)

}  // namespace Corvane::World
