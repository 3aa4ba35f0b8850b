/*
 * Registers the gifts and the two configurations that list them, daily and limited.
 */
#include "game/data/unlocks/GiftDefinition.h"

namespace Corvane::World {

REGISTER(GiftDefinition)
REGISTER(DailyGiftsConfig)
REGISTER(LimitedTimeGiftConfig::LimitedTimeGiftDefinition)
REGISTER(LimitedTimeGiftConfig)

}  // namespace Corvane::World
