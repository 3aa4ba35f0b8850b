/*
 * Registers the steps of progression and their configuration, with the class of the packs that the
 * conditions refer to fully defined.
 */
#include "game/data/unlocks/ProgressionSegmentsConfiguration.h"

#include "game/data/shop/WorldIapPack.h"

namespace Corvane::World {

REGISTER(ProgressionSegment)
REGISTER(ProgressionSegmentsConfiguration::WhaleConditions)
REGISTER(ProgressionSegmentsConfiguration)

}  // namespace Corvane::World
