/*
 * Registers the token asset, which has no fields of its own.
 */
#include "game/data/props/Identifier.h"

namespace Corvane::World {

REGISTER(Identifier)

}  // namespace Corvane::World
