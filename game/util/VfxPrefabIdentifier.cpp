/*
 * Holds only the registration of the record that the header defines.
 */
#include "game/util/VfxPrefabIdentifier.h"

namespace Corvane::World {

REGISTER(VfxPrefabIdentifier)

}  // namespace Corvane::World
