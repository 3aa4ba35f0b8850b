/*
 * Registers the availability condition, the base of the actions and their catalog.
 */
#include "game/data/actions/CharacterActionBase.h"

namespace Corvane::World {

REGISTER(AvailabilityCondition)
REGISTER(CharacterActionBase)
REGISTER(CharacterActionCatalog)

}  // namespace Corvane::World
